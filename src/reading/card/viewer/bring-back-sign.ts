import type { SignResult } from '#signs/engine/sign-result.ts';
import type { Readings } from '#store/readings/readings.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { showSignsReturnedToast } from '../../wash/signs-returned-toast.ts';

/**
 * What is put to a card keeps its sign: another device may have washed it away while the card was open
 * here. What is washed away here goes.
 */
export async function bringBackSign(
  { pendingRemoval }: Readings,
  readings: ScopeReadings,
  sign: SignResult,
): Promise<void> {
  const removal = pendingRemoval.value;
  if (removal?.sign.id === sign.id && removal.readings === readings) return;
  if (await readings.bringBackSign(sign)) showSignsReturnedToast([sign]);
}
