/*
 * Checks the shape of the coil, the points at its two ends, and stretches cut out of it.
 */
import { expect, test } from 'vitest';
import { coil, coilBetween, coilLength, pointOnCoil } from './incense-coil.ts';

test('the coil runs from its outer corner in six turns to the middle', () => {
  expect(coil.length).toBe(26);
  expect([pointOnCoil(0), pointOnCoil(coilLength)]).toEqual([
    { x: 84, y: 84 },
    { x: 214, y: 186 },
  ]);
  // A length past the end stays at the end.
  expect(pointOnCoil(2 * coilLength)).toEqual(pointOnCoil(coilLength));
});

test('a stretch of it goes round its corners', () => {
  expect(coilBetween(222, 242)).toEqual([
    { x: 306, y: 84 },
    { x: 316, y: 84 },
    { x: 316, y: 94 },
  ]);
  expect(coilBetween(5, 5)).toEqual([]);
});
