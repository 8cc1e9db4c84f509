import { showToast } from '#ui/sheets/toast.ts';

/**
 * Waits for a choice to be stored. Stores answer false or throw when they couldn't; the choice is
 * then as it was, and people are told why.
 */
export async function keepChange(change: Promise<unknown>): Promise<boolean> {
  try {
    if ((await change) !== false) return true;
  } catch (error) {
    console.warn(`A setting was not kept: ${error}`);
  }
  showToast((text) => text('changeNotKept'));
  return false;
}
