/*
 * Checks with hand-made events, and no device, how angles or a ready compass value become one
 * heading.
 */
import { expect, test } from 'vitest';
import { headingEventOf } from './heading.ts';

/**
 * Alpha grows counter-clockwise, so 90 turns the top to the west, which is 270 on a compass.
 */
const turned = (alpha: number, beta = 0, gamma = 0) => ({ alpha, beta, gamma, absolute: true });

test.each([
  ['flat, its top to the west', turned(90), 0, 270],
  ['flat and rolled', turned(90, 0, 40), 0, 270],
  ['held upright', turned(90, 89), 0, 270],
  ['leant back beyond upright', turned(90, 110), 0, 270],
  ['on its side, the screen turned with it', turned(90), 90, 0],
  ['on its other side', turned(90), 270, 180],
  ['with a compass of its own', { webkitCompassHeading: 300 }, 90, 30],
])('a phone %s', (_, event, screenAngle, facing) => {
  const { magnetic } = headingEventOf(event, screenAngle)!;
  // Measures the gap around the circle, since rounding may land just below 360: 359.9 against 0
  // gives 899.9 % 360 - 180 = -0.1.
  expect(Math.abs(((magnetic! - facing + 540) % 360) - 180)).toBeLessThan(1e-9);
});

test('says how good the angle is only where the phone does', () => {
  expect(headingEventOf({ webkitCompassHeading: 5, webkitCompassAccuracy: -1 }, 0)).toEqual({
    magnetic: 5,
    accuracy: -1,
  });
  expect(headingEventOf(turned(0), 0)).toEqual({ magnetic: 0 });
});

// Without `absolute`, alpha counts from an arbitrary direction rather than from north.
test('an angle from anywhere, or none, is no heading', () => {
  expect(headingEventOf({ ...turned(5), absolute: false }, 0)).toBeUndefined();
  expect(headingEventOf({ alpha: null, absolute: true }, 0)).toBeUndefined();
});
