/*
 * Asks before a new start and hands back the answer as a plain boolean. askToStartAnew pushes the
 * card as a dialog route and waits for its result; the card's buttons carry false and true.
 */
import { useText } from '#l10n/use-text.tsx';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';

function StartAnewQuestion() {
  const text = useText();
  return (
    <DialogCard
      title={text('startAnewTitle')}
      buttons={
        <>
          <DialogButton value={false} color="var(--sheet-secondary-text)">
            {text('cancelAction')}
          </DialogButton>
          <DialogButton value color="var(--seal-text)" weight={600}>
            {text('startAnewAction')}
          </DialogButton>
        </>
      }
    >
      {text('startAnewMessage')}
    </DialogCard>
  );
}

/** In a private window a new start clears everything, so people decide. */
export async function askToStartAnew(): Promise<boolean> {
  const answer = await pushDialogRoute<boolean>(<StartAnewQuestion />, { screen: 'confirmAction' });
  // Only an explicit true agrees: undefined or any other result counts as no.
  return answer === true;
}
