/*
 * Checks the arithmetic behind a drag: the speed a released finger gives the plate and the signed
 * turn between two places, clockwise being positive.
 */
import { expect, it } from 'vitest';
import { flingAngularVelocity, turnBetween } from './follow-finger.ts';

// The fourth case gives 100 * 79 / 10000 = 0.79, just under the 0.8 that counts.
it.each([
  ['clockwise at the top', { x: 0, y: -100 }, { x: 300, y: 0 }, 3],
  ['back at the right', { x: 100, y: 0 }, { x: 0, y: -300 }, -3],
  ['straight out, which turns nothing', { x: 100, y: 0 }, { x: 900, y: 0 }, 0],
  ['too slowly to be meant', { x: 100, y: 0 }, { x: 0, y: 79 }, 0],
  ['very fast', { x: 30, y: 0 }, { x: 0, y: 3000 }, 12],
  ['near the middle', { x: 12, y: 12 }, { x: 0, y: 3000 }, 0],
])('flings the plate %s', (_, at, velocity, expected) => {
  expect(flingAngularVelocity(at, velocity)).toBeCloseTo(expected);
});

// The raw difference is about -6.26; adding a full turn leaves 0.02.
it('turns the shorter way where the angles begin again', () => {
  expect(turnBetween({ x: -100, y: 1 }, { x: -100, y: -1 })).toBeCloseTo(0.02);
  expect(turnBetween({ x: -100, y: -1 }, { x: -100, y: 1 })).toBeCloseTo(-0.02);
});
