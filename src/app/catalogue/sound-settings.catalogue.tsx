/*
 * Shows the sound settings page by itself, handing it the app's own settings and sound, so changes
 * made here act on those.
 */
import { SoundSettingsPage } from '#me/settings/sound-settings.tsx';
import { useServices } from '#services/use-services.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';

function SoundSettings() {
  const { settings, sound } = useServices();
  return <SoundSettingsPage settings={settings} sound={sound} />;
}

export default {
  id: 'sound-settings',
  title: 'Sound settings',
  Component: SoundSettings,
} satisfies CataloguePage;
