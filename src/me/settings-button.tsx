import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useHasUpdate } from '#services/touchpoints/use-has-update.ts';
import { HeaderButton } from './header-button.tsx';

/** Leads to the settings, and has a dot while they offer a newer version. */
export function SettingsButton() {
  const text = useText();
  const hasUpdate = useHasUpdate();
  return (
    <HeaderButton
      icon="gear"
      label={text(hasUpdate ? 'meSettingsUpdateAvailable' : 'settingsTitle')}
      testId="me-settings"
      dotTestId={hasUpdate && 'me-settings-update-dot'}
      onTap={() => void openRoute('settings', {})}
    />
  );
}
