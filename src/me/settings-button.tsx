import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useHasUpdate } from '#services/touchpoints/use-has-update.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import styles from './me-tab.module.css';

/** Leads to the settings, and has a dot while they offer a newer version. */
export function SettingsButton() {
  const text = useText();
  const hasUpdate = useHasUpdate();
  return (
    <span className={styles.settings}>
      <IconButton
        icon="gear"
        size={22}
        label={text(hasUpdate ? 'meSettingsUpdateAvailable' : 'settingsTitle')}
        testId="me-settings"
        onTap={() => void openRoute('settings', {})}
      />
      {hasUpdate && <span className={styles.dot} data-testid="me-settings-update-dot" />}
    </span>
  );
}
