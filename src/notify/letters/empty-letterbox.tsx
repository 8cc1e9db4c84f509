/*
 * Shows the text for an empty letterbox, with a large envelope above it if the caller asks for
 * one; whether there are letters is for the caller to know.
 */
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import styles from './letterbox.module.css';

/** What stands in the letterbox while it is empty. */
export function EmptyLetterbox({ hasEnvelope }: { readonly hasEnvelope: boolean }) {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.empty}>
      {hasEnvelope && <Icon name="envelope" size={72} className={styles.envelope} />}
      <p style={type.plain(14, { height: 1.6 })} data-testid="inbox-empty">
        {text('letterboxEmpty')}
      </p>
    </div>
  );
}
