/*
 * Builds the sound of a paper thing put on a table, from a struck body, the rustle of its sheet
 * and a puff of air. A table describes the things, and one function turns an entry into a signal.
 * The rustle and the air follow the moment when the second edge lands.
 */
import type { Chance } from '../chance.ts';
import { bodyOf, forceOf, type Mode, ringing, struckElsewhere } from '../modes.ts';
import { type Signal, together } from '../signal.ts';
import { breath, bump, rustle, type Sheet, sheets } from './paper.ts';

/** Something of paper that is put on a table. */
interface Laid {
  readonly thud: readonly Mode[];
  readonly contactMs: number;
  readonly sheet: Sheet;
  /**
   * Scales the finished rustle, so it changes the level but not the number of grains.
   */
  readonly rustle: number;
  readonly air: number;
  /** The second edge touches so much later. */
  readonly secondEdgeMs: number;
}

export const laid = {
  book: {
    thud: bodyOf(
      'book laid',
      -20,
      [178, 84, 0],
      [296, 70, 0],
      [485, 50, -2],
      [800, 32, -6],
      [1300, 20, -11],
    ),
    contactMs: 2.6,
    sheet: sheets.book,
    rustle: 0.05,
    air: 1,
    secondEdgeMs: 17,
  },
  board: {
    thud: bodyOf(
      'board laid',
      -20,
      [340, 56, 0],
      [590, 46, 0],
      [1010, 32, -1],
      [1720, 20, -4],
      [2840, 12, -8],
    ),
    contactMs: 0.8,
    sheet: sheets.stiff,
    rustle: 0.04,
    air: 0.35,
    secondEdgeMs: 11,
  },
  card: {
    thud: bodyOf('card laid', -20, [760, 24, 0], [1340, 18, 0], [2380, 12, -2], [4200, 8, -5]),
    contactMs: 0.45,
    sheet: sheets.card,
    rustle: 0.09,
    air: 0.15,
    secondEdgeMs: 7,
  },
} satisfies Record<string, Laid>;

export function laidDown(thing: Laid, chance: Chance): Signal {
  const lengthMs = 240;
  // The first edge lands at 6 ms; a book's 17 ms put the second near 23 ms, where the harder hit
  // falls.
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
  // The stir is 1 as the thing lies flat and about 0.14 another 34 ms later. Each layer draws from
  // the same chance, so reordering these calls changes the sound that a seed gives.
  const pages = rustle(thing.sheet, lengthMs, (ms) => ({ stir: bump(ms, flatMs, 6, 34) }), chance);
  const air = breath(lengthMs, 800, (ms) => 0.5 * thing.air * bump(ms, flatMs - 2, 9, 26), chance);
  return together(
    ringing(struckElsewhere(thing.thud, chance, 12), force),
    pages.map((value) => value * thing.rustle),
    air,
  );
}
