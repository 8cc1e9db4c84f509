import { useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useIsTabChosen } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import styles from './account-line.module.css';
import { syncCaptionFor } from './sync-status-text.ts';
import { useSyncStatus } from './use-sync-status.ts';

/** What of the readings isn't at the account yet, below its name. */
export function SyncCaption() {
  const text = useText();
  const type = useType();
  useSyncWhenOpened();
  const caption = syncCaptionFor(text, useSyncStatus());
  if (!caption) return null;
  return (
    <span className={styles.caption} style={type.plain(12, { height: 1.45 })}>
      {caption}
    </span>
  );
}

/** Whoever comes to look finds what the other devices have by now. */
function useSyncWhenOpened(): void {
  const { accountScope } = useServices();
  const isChosen = useIsTabChosen();
  useEffect(() => {
    const { sync } = accountScope.current.value.members;
    if (isChosen && sync.status.value.phase === 'idle') void sync.requestSync('poll');
  }, [accountScope, isChosen]);
}
