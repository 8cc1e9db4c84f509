import { keepFailureText } from '#store/readings/failure-text.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { showToast } from '#ui/sheets/toast.ts';

/** Seals an action or opens it again, and says so when that can't be kept. */
export async function toggleSeal(
  readings: Pick<ScopeReadings, 'toggleSignAction'>,
  signId: string,
  actionId: string,
): Promise<void> {
  try {
    await readings.toggleSignAction(signId, actionId);
  } catch (error) {
    console.warn(`A seal could not be kept: ${error}`);
    showToast((text) => keepFailureText(text, error) ?? text('changeNotKept'));
  }
}
