/*
 * Ends a deletion with undo in each of four ways on fake timers, and checks that it settles
 * exactly once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { dismissToast, showToast, takeToastAction, toasts } from './toast.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  // The toasts live in module state, so running out what is pending empties the list for the next
  // test.
  vi.runAllTimers();
  vi.useRealTimers();
});

/** Deletes something that can be brought back as long as the toast is there. */
function deleteWithUndo() {
  const outcome: string[] = [];
  let slot: string | undefined = 'note';
  const id = showToast('Deleted', {
    actionLabel: 'Undo',
    onAction: () => {
      slot = undefined;
      outcome.push('undone');
    },
    onDismissed: () => {
      if (slot !== undefined) outcome.push('done');
    },
  });
  return { id, outcome };
}

it.each([
  ['time', () => vi.advanceTimersByTime(1600), 'done'],
  ['the next toast', () => showToast('Saved'), 'done'],
  ['another tab', () => dismissToast(), 'done'],
  ['Undo', (id: number) => takeToastAction(id), 'undone'],
])('%s ends it with one outcome', (_, end, expected) => {
  const { id, outcome } = deleteWithUndo();
  vi.advanceTimersByTime(100);
  end(id);
  // These late calls must change nothing: the toast is already leaving or gone. The 5000 ms then
  // outlast every exit, and the 1600 ms of the second toast too.
  takeToastAction(id);
  dismissToast(id);
  vi.advanceTimersByTime(5000);
  expect(outcome).toEqual([expected]);
  expect(toasts.value).toEqual([]);
});
