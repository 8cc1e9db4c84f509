/*
 * Draws the page about the app: its icon and name, then a section of rows for the version, the
 * legal details and the licences. The version row has no plain tap, only a secondary action that
 * opens the window diagnostics. The licences open as a further page on the same stack of layers.
 */
import { pointBetween } from '#l10n/line-breaks.ts';
import { useText } from '#l10n/use-text.tsx';
import { appPackage, appVersionLabel } from '#platform/app-package.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayers } from '#ui/pages/layer-host.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import appIcon from '../../../assets/brand/app-icon.png';
import { ChinaDetails } from '../legal/china-rows.tsx';
import styles from './about-page.module.css';
import { LicencesPage } from './notices/licences-page.tsx';
import { openWindowDiagnostics } from './window-diagnostics.tsx';

export function AboutPage() {
  const text = useText();
  const type = useType();
  // Hooks can't be called from a tap, so the stack is taken while drawing and kept for
  // `openLicences`.
  const layers = useLayers();
  // This is the zone of the services, not a time zone: the rows of `ChinaDetails` are there only
  // when it is 'cn'.
  const { zone } = useServices();
  const openLicences = () =>
    pushAppPage(<LicencesPage />, { screen: 'settingsPage', stack: layers });
  return (
    <SettingsPage title={text('aboutProductTitle')}>
      <div className={styles.brand}>
        <img src={appIcon} width={72} height={72} alt="" />
        <p className={styles.name} style={type.display(18)}>
          <span lang="zh-Hans">霁川</span>
          {pointBetween}Tessavel
        </p>
        <p className={styles.tagline} style={type.plain(12)}>
          {text('aboutTagline')}
        </p>
      </div>
      <SettingsSection>
        <SettingsNavRow
          testId="about-version-row"
          title={text('aboutVersion')}
          value={appVersionLabel(appPackage)}
          onSecondaryAction={openWindowDiagnostics}
        />
        {zone === 'cn' && <ChinaDetails />}
        <SettingsNavRow
          testId="about-licenses-row"
          title={text('aboutOpenSourceLicenses')}
          chevron
          onTap={() => void openLicences()}
        />
      </SettingsSection>
    </SettingsPage>
  );
}
