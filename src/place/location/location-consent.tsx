/*
 * Asks a yes-or-no question in a dialog and turns the answer into a strict boolean, with the
 * button values as the answers.
 */
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import { locationConsent } from './location-consent.data.ts';

function LocationConsent() {
  const { title, body, later, proceed } = locationConsent;
  // The wrapper marks the words as Chinese, left to right, even on a page set otherwise. With
  // display "contents" it makes no box of its own.
  return (
    <div lang="zh-Hans" dir="ltr" style={{ display: 'contents' }}>
      <DialogCard
        title={title}
        buttons={
          <>
            <DialogButton
              value={false}
              color="var(--sheet-secondary-text)"
              testId="cn-location-later"
            >
              {later}
            </DialogButton>
            <DialogButton value color="var(--accent)" weight={600} testId="cn-location-continue">
              {proceed}
            </DialogButton>
          </>
        }
      >
        {body}
      </DialogCard>
    </div>
  );
}

/** Says what the location is for; true only when the user wants to go on. */
export async function showLocationConsent(): Promise<boolean> {
  const answer = await pushDialogRoute<boolean>(<LocationConsent />, { screen: 'locationConsent' });
  // Anything but true, such as no answer at all, counts as a no.
  return answer === true;
}
