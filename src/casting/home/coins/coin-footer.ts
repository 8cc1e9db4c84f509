import type { HomeView } from '../state/home-view.ts';
import { isInFlight } from './coin-phases.ts';

/**
 * What the coins' page offers below: to begin or to go on with the throws, the next throw, the sixth
 * line while it is in the air, and then to cast the six lines or to open the sign that they gave.
 */
export type CoinFooter = 'begin' | 'goOn' | 'toss' | 'sixthInAir' | 'cast' | 'open' | 'nothing';

/** The step is that of the page, as it moves between 0 and 2. */
export function coinFooterOf(view: HomeView, step: number): CoinFooter {
  const { coinPhase, coinsInHand, coinsResultSign, castInput } = view;
  const lines = castInput.coins.length;
  if (lines < 6) {
    if (step >= 0.5 || coinsInHand) return 'toss';
    return lines === 0 ? 'begin' : 'goOn';
  }
  if (isInFlight(coinPhase)) return 'sixthInAir';
  if (coinPhase !== 'done') return 'nothing';
  return coinsResultSign ? 'open' : 'cast';
}
