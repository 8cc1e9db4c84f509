/*
 * Ties a toast to the pending removal of a sign, if there is one. Dismissing the toast flushes the
 * purge, and a change of the pending removal dismisses the toast. An undo that fails makes the
 * offer again, with the reason as its message.
 */
import { notKept } from '#services/keep-change.ts';
import type { Readings } from '#store/readings/readings.ts';
import { dismissToast, showToast, type ToastOptions, type Words } from '#ui/sheets/toast.ts';

const undoMs = 5000;

type Look = Pick<ToastOptions, 'skin' | 'takesFocus'>;

/** Says that the sign is gone, and offers it back for as long as it can be had. */
export function showSignRemovedToast(readings: Readings, look: Look = {}): void {
  offerUndo(readings, (text) => text('cardWashedAway'), look);
}

function offerUndo(readings: Readings, message: Words, look: Look): void {
  const removal = readings.pendingRemoval.value;
  if (!removal) return;
  let isTakenBack = false;

  async function takeBack(): Promise<void> {
    isTakenBack = true;
    try {
      const sign = await readings.undoSignRemoval();
      if (sign) showToast((text) => text('cardRestored'), { skin: look.skin });
    } catch (error) {
      console.warn(`A sign did not come back: ${error}`);
      offerUndo(readings, notKept(error), look);
    }
  }

  const toast = showToast(message, {
    ...look,
    durationMs: undoMs,
    actionLabel: (text) => text('cardRestore'),
    onAction: () => void takeBack(),
    onDismissed() {
      stopListening();
      // By now a newer removal may stand in its place, and that one isn't this toast's to flush.
      // During an undo nothing is flushed either, as takeBack sets isTakenBack before it waits.
      const isStillPending = readings.pendingRemoval.value === removal;
      if (isStillPending && !isTakenBack) void readings.flushPendingSignPurge();
    },
  });
  // Whatever makes the removal final takes the offer away.
  const stopListening = readings.pendingRemoval.listen(() => dismissToast(toast));
}
