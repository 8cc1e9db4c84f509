/*
 * Chooses between two forms of the settings by the room there is. In a narrow view `SettingsList`
 * fills the screen and its pages are pushed over it; in a wide landscape view `ListAndDetail`
 * keeps the list on one side and the chosen page in a layer stack of its own on the other.
 */
import { useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsDetailTitleScope } from '#ui/controls/settings/settings-page.tsx';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { LayerHost, useLayers } from '#ui/pages/layer-host.tsx';
import { LayerStack } from '#ui/pages/layer-stack.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { useListenable } from '#ui/use-value.ts';
import styles from './settings.module.css';
import { SettingsList } from './settings-list.tsx';
import { type Subpage, type SubpageName, subpages } from './subpages.tsx';

/** All settings: a list whose pages open over it, or beside it where there is room. */
export default function Settings() {
  const isWide = useIsWideLandscapeView();
  const layers = useLayers();
  // The wide form is a component of its own, so its hooks run only there. Its choice is lost when
  // the view becomes narrow.
  if (isWide) return <ListAndDetail />;
  const open = (name: SubpageName) => {
    const { screen, Page, route }: Subpage = subpages[name];
    // A subpage with a route opens through it; the others are pushed as they are.
    if (route) void openRoute(route, {}, { layers });
    else void pushAppPage(<Page />, { screen, name: 'settings-page', stack: layers });
  };
  return <SettingsList onOpen={open} />;
}

function ListAndDetail() {
  const text = useText();
  const { account } = useServices();
  useListenable(account);
  // The name is wrapped in an object so that a tap on the same row again is also a new choice,
  // with a fresh stack.
  const [choice, setChoice] = useState<{ readonly name: SubpageName }>({ name: 'skin' });
  // After signing out, the account page must not stay open. Setting state during the render makes
  // React start over before it draws the children, and the new name ends the condition, so this
  // can't loop.
  if (choice.name === 'account' && account.accountId === undefined) setChoice({ name: 'skin' });
  // Each choice begins anew, without what was open over the page before.
  const pane = useMemo(() => ({ choice, stack: new LayerStack() }), [choice]);
  const { screen, title, Page } = subpages[choice.name];
  return (
    <div className={styles.ground}>
      <AdaptiveSplit
        kind="list"
        first={<SettingsList shown={choice.name} onOpen={(name) => setChoice({ name })} />}
        second={
          <SettingsDetailTitleScope value={text(title)}>
            <LayerHost key={choice.name} stack={pane.stack}>
              <ScreenFrame screen={screen}>
                <Page />
              </ScreenFrame>
            </LayerHost>
          </SettingsDetailTitleScope>
        }
      />
    </div>
  );
}
