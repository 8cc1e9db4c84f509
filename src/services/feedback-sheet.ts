import { appLayers } from '#ui/pages/layer-stack.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { openRoute } from './routes.ts';

const sentMs = 4000;

/** Lets people write to the makers. */
export async function showFeedbackSheet(): Promise<void> {
  if (await openRoute('feedback', {})) tellFeedbackSent();
}

/** Leads to where the answer will be. */
export function tellFeedbackSent(): void {
  showToast((text) => text('feedbackSent'), {
    durationMs: sentMs,
    actionLabel: (text) => text('feedbackOpenLetterbox'),
    // Over one that is open already, another would take two steps back.
    onAction: () => void openRoute('inbox', {}, { replaces: appLayers.find('inbox') }),
  });
}
