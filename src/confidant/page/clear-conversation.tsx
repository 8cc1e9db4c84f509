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
  if (conversationId === undefined) return;
  const hasDraft = field.text.value.trim() !== '';
  const dialog = <AskDeleteDialog {...{ questionCount, hasDraft }} />;
  const isSure = await pushDialogRoute<boolean>(dialog, { screen: 'askDelete' });
  if (!isSure || !page.isOpen) return;
  field.clear();
  page.photos.value = [];
  await client.clearDraft(sign.id);
  if (!(await keepChange(client.trashConversation(conversationId))) || !page.isOpen) return;
  showToast((text) => text('askConversationCleared'), {
    durationMs: undoMs,
    actionLabel: (text) => text('askClearUndo'),
    onAction: () => void keepChange(client.restoreConversation(conversationId)),
  });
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
