/*
 * Builds the sound of a seal pressed on paper. One strike makes the body ring, while a rustle and
 * a breath are timed to follow it by a few milliseconds. The table sets how each material rings,
 * how long it touches and how much the paper is heard.
 */
import type { Chance } from '../chance.ts';
import { bodyOf, forceOf, type Mode, ringing, struckElsewhere } from '../modes.ts';
import { type Signal, together } from '../signal.ts';
import { breath, bump, rustle, sheets } from './paper.ts';

interface Seal {
  readonly thud: readonly Mode[];
  readonly contactMs: number;
  /**
   * Scales the rustle and the breath but not the thud: slate's 0.7 gives the breath a peak gain of
   * 0.28.
   */
  readonly paper: number;
}

export const seals = {
  stone: {
    thud: bodyOf(
      'stone seals',
      -22,
      [206, 112, 0],
      [332, 88, 0],
      [548, 58, -3],
      [905, 36, -7],
      [1520, 20, -12],
    ),
    contactMs: 2.4,
    paper: 1,
  },
  slate: {
    thud: bodyOf(
      'slate seals',
      -22,
      [158, 150, 0],
      [262, 118, 0],
      [436, 84, -2],
      [735, 52, -6],
      [2350, 66, -21],
      [3720, 48, -23],
    ),
    contactMs: 2,
    paper: 0.7,
  },
  wood: {
    thud: bodyOf(
      'wood seals',
      -22,
      [372, 60, 0],
      [634, 50, 0],
      [1060, 34, -2],
      [1740, 21, -6],
      [2800, 12, -10],
    ),
    contactMs: 1,
    paper: 0.8,
  },
} satisfies Record<string, Seal>;

/** The seal meets paper that lies on felt: one dull thud, and the paper gives a breath. */
export function sealPress(seal: Seal, chance: Chance): Signal {
  const lengthMs = 260;
  const force = forceOf(
    [{ atMs: 3, strength: 1, contactMs: seal.contactMs }],
    lengthMs,
    chance,
    0.12,
  );
  // The paper stirs as the seal lands and again, more weakly, around 82 ms. The bumps hardly
  // overlap, so their sum stays below 1.
  const paper = rustle(
    sheets.xuan,
    lengthMs,
    (ms) => ({ stir: 0.9 * bump(ms, 9, 5, 26) + 0.4 * bump(ms, 82, 24, 40), tension: 0.8 }),
    chance,
  );
  return together(
    ringing(struckElsewhere(seal.thud, chance, 10), force),
    paper.map((value) => value * 0.09 * seal.paper),
    breath(lengthMs, 1100, (ms) => 0.4 * seal.paper * bump(ms, 14, 9, 45), chance),
  );
}
