import type { Chance } from '../chance.ts';
import { bodyOf, forceOf, type Mode, ringing, struckElsewhere } from '../modes.ts';
import { type Signal, together } from '../signal.ts';
import { breath, bump, rustle, sheets } from './paper.ts';

interface Seal {
  readonly thud: readonly Mode[];
  readonly contactMs: number;
  readonly paper: number;
}

export const seals = {
  stone: {
    thud: bodyOf(
      'stone seals',
      -22,
      [148, 120, 0],
      [236, 92, 0],
      [402, 60, -4],
      [690, 34, -9],
      [1240, 18, -15],
    ),
    contactMs: 4.4,
    paper: 1,
  },
  slate: {
    thud: bodyOf(
      'slate seals',
      -22,
      [112, 150, 1],
      [187, 120, 0],
      [318, 84, -3],
      [545, 50, -9],
      [2350, 60, -27],
      [3720, 44, -30],
    ),
    contactMs: 3.6,
    paper: 0.7,
  },
  wood: {
    thud: bodyOf(
      'wood seals',
      -22,
      [248, 58, 0],
      [432, 50, -1],
      [760, 34, -4],
      [1290, 20, -9],
      [2100, 12, -14],
    ),
    contactMs: 2,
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
  const paper = rustle(
    sheets.xuan,
    lengthMs,
    (ms) => ({ stir: 0.9 * bump(ms, 9, 5, 26) + 0.4 * bump(ms, 82, 24, 40), tension: 0.8 }),
    chance,
  );
  return together(
    ringing(struckElsewhere(seal.thud, chance, 10), force),
    paper.map((value) => value * 0.012 * seal.paper),
    breath(lengthMs, 1100, (ms) => 0.12 * seal.paper * bump(ms, 14, 9, 45), chance),
  );
}
