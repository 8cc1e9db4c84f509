/*
 * Shows a row that opens the watch page, as long as the watch gives a status. The status is asked
 * again on a tap before the page opens, and once more after it, so that the row goes when the
 * watch has gone.
 */
import { useText } from '#l10n/use-text.tsx';
import type { WatchLink } from '#platform/watch.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsNavRow, SettingsRowCard } from '#ui/controls/settings/settings-rows.tsx';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { useOneAtATime } from '#ui/use-one-at-a-time.ts';
import { useWatchStatus } from './use-watch-status.ts';
import styles from './watch.module.css';
import { WatchCompanionPage } from './watch-page.tsx';

/** Leads to the watch, where there is one. */
export function MeWatchEntry({ link }: { readonly link?: WatchLink }) {
  const { platform } = useServices();
  const watch = link ?? platform.watch;
  const { status, load } = useWatchStatus(watch);
  const text = useText();
  const doOne = useOneAtATime();
  // No answer yet and no watch look the same here: no row.
  if (!status) return null;
  const open = () =>
    doOne(async () => {
      // The status on show may be old by now. The fresh one goes to the page as its first, so the
      // page needn't ask on opening.
      const present = await load();
      if (!present) return;
      await pushAppPage(<WatchCompanionPage link={watch} known={present} />, { screen: 'watch' });
      await load();
    });
  return (
    <div className={styles.entry}>
      <SettingsRowCard>
        <SettingsNavRow
          title={text('appleWatchTitle')}
          chevron
          testId="me-watch-entry"
          onTap={() => void open()}
        />
      </SettingsRowCard>
    </div>
  );
}
