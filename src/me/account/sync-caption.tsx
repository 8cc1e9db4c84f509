import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './account-line.module.css';
import { syncCaptionFor } from './sync-status-text.ts';
import { useSyncStatus } from './use-sync-status.ts';

/** What of the readings isn't at the account yet, beside its name. */
export function SyncCaption() {
  const text = useText();
  const type = useType();
  const caption = syncCaptionFor(text, useSyncStatus());
  if (!caption) return null;
  return (
    <span className={styles.caption} style={type.plain(13, { height: 1.4 })}>
      {caption}
    </span>
  );
}
