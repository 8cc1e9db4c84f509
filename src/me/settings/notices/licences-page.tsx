/*
 * Shows the notices for what the app is built from, as a list with a page for each licence text.
 * `LicencesPage` loads them once when it opens, and a tap hands one whole notice to `LicencePage`,
 * which needs no loading of its own.
 */
import { useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayers } from '#ui/pages/layer-host.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import styles from './licences-page.module.css';
import { appNotices, type Notice } from './notices.ts';

/** What the app is made of; each product opens its licence. */
export function LicencesPage() {
  const text = useText();
  const layers = useLayers();
  // Empty stands for both not loaded yet and failed to load; in either case the page shows its
  // title without a section.
  const [notices, setNotices] = useState<readonly Notice[]>([]);
  useEffect(() => {
    appNotices().then(setNotices, (error) => console.warn(`The notices did not load: ${error}`));
  }, []);
  // The licence opens in the same stack of layers that holds this page, so it lies over the list.
  const open = (notice: Notice) =>
    pushAppPage(<LicencePage {...notice} />, { screen: 'settingsPage', stack: layers });
  // The joined product names serve as key and title, so no two notices may have the same list of
  // products.
  return (
    <SettingsPage title={text('aboutOpenSourceLicenses')}>
      {notices.length > 0 && (
        <SettingsSection>
          {notices.map((notice) => (
            <SettingsNavRow
              key={notice.products.join()}
              title={notice.products.join(', ')}
              titleLanguage="en"
              chevron
              onTap={() => void open(notice)}
            />
          ))}
        </SettingsSection>
      )}
    </SettingsPage>
  );
}

/**
 * The licence is marked as English and left to right, whatever the app's own language is.
 */
function LicencePage({ products, text: licence }: Notice) {
  const type = useType();
  return (
    <SettingsPage title={products.join(', ')}>
      <p className={styles.licence} style={type.plain(13, { height: 1.6 })} lang="en" dir="ltr">
        {licence}
      </p>
    </SettingsPage>
  );
}
