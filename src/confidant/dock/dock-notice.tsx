/*
 * Shows a short notice, of two lines at most, in place of an answer to why asking is closed.
 */
import { useText } from '#l10n/use-text.tsx';
import type { AccessSnapshot } from '#store/confidant/access-snapshot.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './dock-notice.module.css';

/** Says that nobody can ask for now, or not from here. */
export function DockNotice({ reason }: Pick<AccessSnapshot, 'reason'>) {
  const text = useText();
  const type = useType();
  // Only this reason has words of its own; any other, undefined included, gets the general text.
  const isRegion = reason === 'region_unavailable';
  return (
    <p
      className={styles.notice}
      style={type.plain(13, { height: 1.3, em: 0.03 })}
      data-testid="ask-dock-notice"
    >
      <FittedText lines={2}>
        {text(isRegion ? 'confidantRegionUnavailable' : 'askUnavailableNow')}
      </FittedText>
    </p>
  );
}
