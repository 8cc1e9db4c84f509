/*
 * Asks for confirmation, empties the question field and its photos, then clears the stored draft
 * and moves the conversation to the trash. The field is emptied before the store is touched, and
 * throwAway returns the call that undoes this. That call is used in two cases: when storing fails,
 * and when the undo in the toast is tapped, then together with restoring the conversation.
 */
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import type { AskPage } from './ask-page.ts';

const undoMs = 5000;

/** Throws all questions about the sign away, after a question; for a moment they can come back. */
export async function clearConversation(page: AskPage): Promise<void> {
  const { client, sign, field } = page;
  const { conversationId, questionCount } = client.askSummaryWatch(sign.id).value;
  // Without a conversation there is nothing to throw away, so no dialog appears.
  if (conversationId === undefined) return;
  const hasDraft = field.text.value.trim() !== '';
  const dialog = <AskDeleteDialog {...{ questionCount, hasDraft }} />;
  const isSure = await pushDialogRoute<boolean>(dialog, { screen: 'askDelete' });
  // The paper may have been closed while the dialog was open; then nothing is cleared.
  if (!isSure || !page.isOpen) return;
  const takeBack = throwAway(page);
  // Both steps form one promise, so a failure in either brings the field's content back.
  const clear = async () => {
    await client.clearDraft(sign.id);
    await client.trashConversation(conversationId);
  };
  if (!(await keepChange(clear()))) return void takeBack();
  if (!page.isOpen) return;
  showToast((text) => text('askConversationCleared'), {
    durationMs: undoMs,
    actionLabel: (text) => text('askClearUndo'),
    onAction() {
      // Both start at once, and keepChange waits for the two as one change.
      const back = [takeBack(), client.restoreConversation(conversationId)];
      void keepChange(Promise.all(back));
    },
  });
}

/** Empties the field; the call that comes back fills it again, unless something new is in it. */
function throwAway(page: AskPage): () => Promise<void> {
  const { field, photos, client, sign } = page;
  const text = field.text.value;
  // With no known caret it goes to the end: 3 for a text of three characters.
  const { caret = text.length } = field;
  const chosen = photos.value;
  field.clear();
  photos.value = [];
  return async () => {
    // Checked when the call runs, not when it is made: a single new character or photo is enough
    // to keep the old content out.
    if (field.text.value !== '' || photos.value.length > 0) return;
    photos.value = chosen;
    // An open page gets the text in its field with the caret where it was; after it has closed,
    // the text goes back to the stored drafts instead.
    if (page.isOpen) field.write(text, caret);
    else await client.bringDraftBack(sign.id, { text, cursor: caret });
  };
}

interface AskDeleteDialogProps {
  readonly questionCount: number;
  /** What is being written goes, too. */
  readonly hasDraft: boolean;
}

function AskDeleteDialog({ questionCount, hasDraft }: AskDeleteDialogProps) {
  const text = useText();
  return (
    <DialogCard
      title={text('askClearConfirmTitle')}
      testId="ask-delete-dialog"
      buttons={
        <>
          <DialogButton
            value={false}
            color="var(--sheet-secondary-text)"
            testId="ask-delete-cancel"
          >
            {text('cancelAction')}
          </DialogButton>
          <DialogButton value color="var(--seal-text)" testId="ask-delete-confirm">
            {text('askClearQuestions')}
          </DialogButton>
        </>
      }
    >
      <span data-testid="ask-delete-body">
        {text('askClearTurnsAlsoDeleted', { count: questionCount })}
      </span>
      {hasDraft && (
        <>
          {' '}
          <span data-testid="ask-delete-draft">{text('askClearDraftAlsoDeleted')}</span>
        </>
      )}
    </DialogCard>
  );
}
