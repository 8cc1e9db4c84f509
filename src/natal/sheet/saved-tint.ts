/*
 * Chooses a colour and a strength from the dial's state: none when the look is still, the sun's
 * tint with a date, a night blend without.
 */
import type { BirthSavedTint } from '#services/natal-sheet-args.ts';
import { mixOklab, parseHexColor, tripleOf, withOpacity } from '#ui/color/rgb-triple.ts';
import type { BirthDialState } from '../dial/birth-dial-state.ts';

const night = parseHexColor('#1b2030');

/** The light of the saved hour; without a date a faint one. */
export function savedTint({ frame, hasDate, look }: BirthDialState): BirthSavedTint {
  if (look.isStill) return { color: 0, strength: 0 };
  // A date must come with a frame, as nothing checks it here.
  if (hasDate) return { color: withOpacity(frame!.plate.sunTint, 1), strength: 0.22 };
  const color = mixOklab(night, tripleOf(look.palette.highlight), 0.3);
  return { color: withOpacity(color, 1), strength: 0.14 };
}
