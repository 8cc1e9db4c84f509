/*
 * Checks how ring angles become trigrams, moving line and branch: at rest, over the whole range of
 * starting turns, and close to where one sector gives way to the next.
 */
import { expect, it } from 'vitest';
import { anyTurn, ringRadiansAt } from '../../painters/ring-radians.ts';
import { dialInputsFromReading, dialSlotIndex, readRings, valuesAtRest } from './dial-values.ts';

const degrees = Math.PI / 180;
/**
 * Takes degrees in the order of the ring tuple; the two fixed zeros are rings that no reading here
 * uses.
 */
const rings = (mountains: number, branches: number, trigrams: number, lines: number) =>
  [0, mountains, 0, branches, trigrams, lines].map(
    (angle) => angle * degrees,
  ) as unknown as ReturnType<typeof ringRadiansAt>;

it('has 乾 over 坎 and the sixth line under its pointer before any ring is turned', () => {
  expect(valuesAtRest).toEqual({ upper: 1, lower: 6, moving: 6 });
});

it('can begin in any of its 384 places', () => {
  const tries = 20_000;
  // Evenly spaced tries instead of random ones give the same result on every run. 8 upper by 8
  // lower trigrams by 6 lines make 384.
  const places = Array.from({ length: tries }, (_, place) => {
    const turn = anyTurn(() => place / tries);
    return Object.values(dialInputsFromReading(readRings(ringRadiansAt(turn)))).join();
  });
  expect(new Set(places).size).toBe(384);
});

it.each([
  ['the trigram next to 乾', rings(0, 0, -45, 0), { upper: 5, lower: 6, moving: 6 }],
  ['still 乾', rings(0, 0, -22.4, 0), { upper: 1, lower: 6, moving: 6 }],
  ['just 巽', rings(0, 0, -22.6, 0), { upper: 5, lower: 6, moving: 6 }],
  ['east', rings(-90, 0, 0, 0), { upper: 1, lower: 4, moving: 6 }],
  ['the first line', rings(0, 0, 0, -300), { upper: 1, lower: 6, moving: 1 }],
])('reads what rests under the pointer: %s', (_, ringRadians, expected) => {
  expect(dialInputsFromReading(readRings(ringRadians))).toEqual(expected);
});

// A clockwise turn brings up earlier sectors: 30 degrees is one sector of twelve, so 0 steps back
// to 11.
it.each([
  [0, 0],
  [30, 11],
  [330, 1],
])('finds the branch of a ring turned by %i degrees', (angle, slot) => {
  expect(dialSlotIndex(rings(0, angle, 0, 0))).toBe(slot);
});
