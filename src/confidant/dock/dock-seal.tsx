/*
 * Draws the round send button and, for a question over the limit, a count above the limit's
 * number. It follows the field's text and its half-written state, and calls `onSend` without the
 * text, which the owner reads from the field.
 */
import { useText } from '#l10n/use-text.tsx';
import { longestQuestion } from '#store/confidant/vocabulary.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './paper-dock.module.css';
import type { QuestionField } from './question-field.ts';

interface DockSealProps {
  readonly field: QuestionField;
  /**
   * Lights the face by itself, even while the field is empty; sending needs more than this.
   */
  readonly canSend: boolean;
  readonly onSend: () => void;
}

/** Sends what was written; a question that is too long shows by how much. */
export function DockSeal({ field, canSend, onSend }: DockSealProps) {
  const text = useText();
  const type = useType();
  const isHalfWritten = useValue(field.isHalfWritten);
  // Spaces at either end don't count, so a text of spaces alone has length 0 and can't be sent.
  const { length } = useValue(field.text).trim();
  const isTooLong = length > longestQuestion;
  // `aria-disabled` only announces the state and doesn't hold back a tap, so the tap handler
  // checks this value again.
  const isReady = canSend && length > 0 && !isTooLong && !isHalfWritten;
  return (
    <div className={styles.send}>
      {isTooLong && (
        <span
          className={styles.count}
          style={type.plain(11, { height: 1.2 })}
          data-testid="paper-dock-count"
        >
          {`${length}/${longestQuestion}`}
        </span>
      )}
      <Pressable
        className={styles.seal}
        shape="circle"
        aria-label={text('askSend')}
        // Switched off altogether it would lose the focus to what stands beside it.
        aria-disabled={!isReady || undefined}
        testId="paper-dock-seal"
        onTap={() => isReady && onSend()}
      >
        <span
          className={styles.face}
          data-on={canSend || undefined}
          data-testid="paper-dock-seal-face"
        >
          <Icon name="send" />
        </span>
      </Pressable>
    </div>
  );
}
