/*
 * Lets the reader pick a reason, add a note and send both as a report on an answer.
 * showAnswerFeedback opens the sheet and waits for it to close; the sheet calls the given Send
 * itself and closes with true once that has resolved. A rejected Send leaves the sheet open with
 * its entries, so sending can be tried again. The choice, the note and the sending flag live in
 * the sheet and go with it.
 */
import { useState } from 'react';
import { withinLimit } from '#base/limited-text.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { type FeedbackCategory, feedbackCategories } from '#store/confidant/vocabulary.ts';
import { GrowingField } from '#ui/controls/growing-field.tsx';
import { useComposedField } from '#ui/controls/use-composed-field.ts';
import { inField, useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { PrimaryButton, ReasonChip, SheetSubtitle, TitleText } from '#ui/sheets/sheet-controls.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import styles from './answer-feedback-sheet.module.css';

/**
 * The satisfies clause demands a wording for each category, so adding one to the vocabulary
 * without a text here fails to compile.
 */
const reasons = {
  misunderstood: 'askFeedbackReasonMisunderstood',
  toneUnfit: 'askFeedbackReasonDoesNotFit',
  impractical: 'askFeedbackReasonImpractical',
  citationIssue: 'askFeedbackReasonWrongCitation',
  inappropriate: 'askFeedbackInappropriate',
  other: 'askFeedbackReasonOther',
} as const satisfies Record<FeedbackCategory, FixedMessageKey>;

/**
 * The order of the keys is the order of the chips. Object.keys gives plain strings, hence the
 * cast.
 */
const categories = Object.keys(feedbackCategories) as readonly FeedbackCategory[];
const longestNote = 200;

/**
 * Has to reject when the report did not go through: resolving closes the sheet and brings the
 * thanks.
 */
type Send = (category: FeedbackCategory, note?: string) => Promise<void>;

/** Asks what is wrong with an answer, and thanks for it once that was sent. */
export async function showAnswerFeedback(send: Send): Promise<void> {
  const isSent = await showPanelSheet<boolean>(<AnswerFeedbackSheet onSend={send} />, {
    screen: 'askFeedback',
  });
  if (isSent) showToast((text) => text('askFeedbackSent'));
}

function AnswerFeedbackSheet({ onSend }: { readonly onSend: Send }) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const [chosen, choose] = useState<FeedbackCategory>();
  const [note, setNote] = useState('');
  // Takes the tap handler off the submit button while a report is under way, so a second tap
  // cannot send it twice.
  const [isSending, setSending] = useState(false);

  async function send(category: FeedbackCategory): Promise<void> {
    setSending(true);
    try {
      // Blanks around the note are dropped: "  Too stern " goes out as "Too stern", and a note of
      // nothing but blanks as undefined.
      await onSend(category, note.trim() || undefined);
      // The sending flag stays set here, so the button does not come back to life while the sheet
      // is closing.
      layer?.close(true);
    } catch {
      // Frees the button again; the chosen reason and the note were not touched.
      setSending(false);
    }
  }

  return (
    <>
      <TitleText text={text('askFeedbackTitle')} />
      <SheetSubtitle text={text('askFeedbackPrompt')} />
      <div className={styles.reasons}>
        {categories.map((category) => (
          <ReasonChip
            key={category}
            text={text(reasons[category])}
            selected={category === chosen}
            testId={`ask-feedback-${category}`}
            onTap={() => choose(category)}
          />
        ))}
      </div>
      <NoteField value={note} onChange={setNote} />
      <p className={styles.notice} style={type.plain(12, { em: 0.04 })}>
        {text('askFeedbackShareNotice')}
      </p>
      <PrimaryButton
        label={text('askFeedbackSubmit')}
        testId="ask-feedback-submit"
        onTap={chosen && !isSending ? () => void send(chosen) : undefined}
      />
    </>
  );
}

interface NoteFieldProps {
  readonly value: string;
  readonly onChange: (note: string) => void;
}

function NoteField({ value, onChange }: NoteFieldProps) {
  const text = useText();
  const type = useType();
  // The key handler is taken out before the rest is spread on the field, so Enter is left to the
  // textarea and starts a new line. The limit is applied where the hook settles the text.
  const { onKeyDown: _, ...field } = useComposedField<HTMLTextAreaElement>({
    settle: (written) => withinLimit(written, longestNote),
    onChange,
    onEnter() {},
  });
  return (
    <div className={styles.writing} style={inField(type.plain(14, { height: 1.4, em: 0.02 }))}>
      <GrowingField
        {...field}
        written={value}
        className={styles.note}
        value={value}
        aria-label={text('askFeedbackNoteHint')}
        placeholder={text('askFeedbackNoteHint')}
        data-testid="ask-feedback-note"
      />
    </div>
  );
}
