import { keepFailureText } from '#store/readings/failure-text.ts';
import { showToast, type Words } from '#ui/sheets/toast.ts';

/** Says that something is as it was before, with the reason where it helps people. */
export const notKept =
  (error: unknown): Words =>
  (text) =>
    keepFailureText(text, error) ?? text('changeNotKept');

/**
 * Waits for a change to be stored, and tells whether it was. Stores answer false or throw when they
 * couldn't; all is then as before, and people are told why.
 */
export async function keepChange(change: Promise<unknown>): Promise<boolean> {
  let reason: unknown;
  try {
    if ((await change) !== false) return true;
  } catch (error) {
    console.warn(`A change was not kept: ${error}`);
    reason = error;
  }
  showToast(notKept(reason));
  return false;
}
