/*
 * Draws a single letter from the message it is given, with heading, body and buttons, and leaves
 * what the buttons do to its caller. A reply is split into what the reader once wrote and the
 * answers to it, and ends with a signature; other kinds show their body as one paragraph. The
 * label of the main button comes from actionLabelOf, and without a label there is no such button.
 */
import { useText } from '#l10n/use-text.tsx';
import { useHasUpdate } from '#services/touchpoints/use-has-update.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { splitReplyBody } from '#store/inbox/reply-letter.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { PrimaryButton } from '#ui/sheets/sheet-controls.tsx';
import { actionLabelOf } from './letter-action.ts';
import { displayTitleOf, inboxLetterEyebrow } from './letter-texts.ts';
import styles from './letter-view.module.css';

interface InboxLetterViewProps {
  readonly message: InboxMessage;
  /**
   * Reached only through the main button, thus only when there is an action label.
   */
  readonly onAct: () => void;
  /**
   * Reached only from a reply, since other kinds have no such button.
   */
  readonly onWriteAnother: () => void;
}

/** One letter, wherever it is read. */
export function InboxLetterView({ message, onAct, onWriteAnother }: InboxLetterViewProps) {
  // Needed for the date in the line above the title, which is told in the device's zone.
  const { zone } = useServices().platform;
  const text = useText();
  const type = useType();
  // useHasUpdate runs for every kind, as hooks must, though the answer matters only for a reply. A
  // reply with an update at hand gets both buttons; without one it keeps only the button for
  // writing again.
  const actionLabel = actionLabelOf(message, useHasUpdate());
  const isReply = message.kind === 'reply';
  // The body is split whatever the kind, but quote and replies are used only for a reply. An empty
  // quote leaves out the whole block, with its heading.
  const { quote, replies } = splitReplyBody(message.body);
  return (
    <article className={styles.letter} data-testid="inbox-letter">
      <p className={styles.eyebrow} style={type.plain(12, { height: 1.5, em: 0.08 })}>
        {inboxLetterEyebrow(text, message, zone)}
      </p>
      <h2 className={styles.title} style={type.display(22, { weight: 700, height: 1.35 })}>
        {displayTitleOf(text, message)}
      </h2>
      {isReply && quote && (
        <blockquote className={styles.quote} style={type.plain(14, { height: 1.6 })}>
          {text('feedbackYouWrote')}
          <bdi>{quote}</bdi>
        </blockquote>
      )}
      <div
        className={styles.body}
        style={type.plain(15, { height: 1.65 })}
        data-reply={isReply || undefined}
        data-testid="inbox-letter-body"
      >
        {(isReply ? replies : [message.body]).map((words) => (
          <p key={words}>{words}</p>
        ))}
      </div>
      {isReply && (
        <p className={styles.signature} style={type.plain(14, { height: 1.6 })}>
          {text('feedbackSignature')}
        </p>
      )}
      {(actionLabel || isReply) && (
        <div className={styles.buttons}>
          {actionLabel && (
            <PrimaryButton
              label={text(actionLabel)}
              letterSpacingEm={0.08}
              testId="inbox-letter-action-btn"
              onTap={onAct}
            />
          )}
          {isReply && (
            <Pressable
              className={styles.another}
              style={type.plain(15, { weight: 500, height: 1.2 })}
              testId="inbox-letter-write-another-btn"
              onTap={onWriteAnother}
            >
              {text('feedbackWriteAnother')}
            </Pressable>
          )}
        </div>
      )}
    </article>
  );
}
