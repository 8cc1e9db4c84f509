/*
 * Lists the settings in the catalogue: one button for the whole screen and one for each subpage.
 * The buttons come from `subpages`, so a new subpage turns up here by itself.
 */
import { openRoute } from '#services/routes.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useLayers } from '#ui/pages/layer-host.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { type SubpageName, subpages } from './subpages.tsx';

function SettingsSamples() {
  const layers = useLayers();
  // Pushes the page straight onto the layers, even where the settings would go through a route.
  const open = (name: SubpageName) => {
    const { screen, Page } = subpages[name];
    void pushAppPage(<Page />, { screen, stack: layers });
  };
  // `Object.keys` gives plain strings, hence the cast back to the names.
  return (
    <main style={{ display: 'grid', gap: 12, padding: 24 }}>
      <Pressable onTap={() => void openRoute('settings', {})}>settings</Pressable>
      {(Object.keys(subpages) as SubpageName[]).map((name) => (
        <Pressable key={name} onTap={() => open(name)}>
          {name}
        </Pressable>
      ))}
    </main>
  );
}

export default {
  id: 'settings',
  title: 'Settings',
  Component: SettingsSamples,
} satisfies CataloguePage;
