import type { Chance } from '../chance.ts';
import { bodyOf, forceOf, type Mode, ringing, struckElsewhere } from '../modes.ts';
import { type Signal, together } from '../signal.ts';
import { breath, bump, rustle, type Sheet, sheets } from './paper.ts';

/** Something of paper that is put on a table. */
interface Laid {
  readonly thud: readonly Mode[];
  readonly contactMs: number;
  readonly sheet: Sheet;
  readonly rustle: number;
  readonly air: number;
  /** The second edge touches so much later. */
  readonly secondEdgeMs: number;
}

export const laid = {
  book: {
    thud: bodyOf('book laid', -20, [128, 82, 0], [214, 70, -1], [365, 46, -4], [620, 28, -9]),
    contactMs: 4.6,
    sheet: sheets.book,
    rustle: 0.05,
    air: 1,
    secondEdgeMs: 17,
  },
  board: {
    thud: bodyOf(
      'board laid',
      -20,
      [255, 52, 0],
      [470, 44, -1],
      [905, 28, -3],
      [1640, 16, -7],
      [2700, 9, -12],
    ),
    contactMs: 1.3,
    sheet: sheets.stiff,
    rustle: 0.04,
    air: 0.35,
    secondEdgeMs: 11,
  },
  card: {
    thud: bodyOf('card laid', -20, [520, 24, 0], [1080, 18, -1], [2150, 11, -3], [3900, 7, -7]),
    contactMs: 0.8,
    sheet: sheets.card,
    rustle: 0.09,
    air: 0.15,
    secondEdgeMs: 7,
  },
} satisfies Record<string, Laid>;

export function laidDown(thing: Laid, chance: Chance): Signal {
  const lengthMs = 240;
  const flatMs = 6 + thing.secondEdgeMs * chance.about(10);
  const force = forceOf(
    [
      { atMs: 6, strength: 0.6 * chance.about(10), contactMs: thing.contactMs },
      { atMs: flatMs, strength: 1, contactMs: thing.contactMs },
    ],
    lengthMs,
    chance,
    0.25,
  );
  const pages = rustle(thing.sheet, lengthMs, (ms) => ({ stir: bump(ms, flatMs, 6, 34) }), chance);
  const air = breath(lengthMs, 800, (ms) => 0.5 * thing.air * bump(ms, flatMs - 2, 9, 26), chance);
  return together(
    ringing(struckElsewhere(thing.thud, chance, 12), force),
    pages.map((value) => value * thing.rustle),
    air,
  );
}
