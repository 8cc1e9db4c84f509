/*
 * Sums a string of 26 slightly stretched partials and a board of four low modes, each ringing
 * under its own short force. Both forces draw on the same Chance, the string's first, so swapping
 * the two steps changes the grain of both.
 */
import type { Chance } from '../chance.ts';
import { forceOf, type Mode, modesOf, ringing } from '../modes.ts';
import { type Signal, together } from '../signal.ts';

/** A string of twisted silk, plucked near its end: the high partials are gone within a moment. */
export function silkPluck(chance: Chance): Signal {
  const fundamentalHz = 196;
  const pluckedAt = 0.17;
  // Partials with a node near the plucking point come out weak: number 6 gets |sin(1.02π)|, about
  // 0.063, before its division. The added 0.004 keeps every gain above zero.
  const partials: Mode[] = Array.from({ length: 26 }, (_, i) => {
    const number = i + 1;
    return {
      hz: fundamentalHz * number * Math.sqrt(1 + 0.00012 * number * number),
      fallMs: 2100 / (1 + 0.11 * number ** 1.65),
      gain: Math.abs(Math.sin(Math.PI * number * pluckedAt)) / number ** 0.9 + 0.004,
    };
  });
  const lengthMs = 1500;
  const string = ringing(
    partials,
    forceOf([{ atMs: 2, strength: 1, contactMs: 0.9 }], lengthMs, chance, 0.15),
  );
  const board = ringing(
    modesOf([108, 110, -8], [231, 80, -9], [377, 60, -13], [640, 30, -17]),
    forceOf([{ atMs: 1, strength: 1, contactMs: 1.6 }], lengthMs, chance, 0.5),
  );
  return together(string, board);
}
