/*
 * Checks the pure geometry behind the slide between volumes: where a finger may leaf, which way a
 * swipe leads and how far the strip gives way. The distances are in pixels for a ring of side 360,
 * so changed limits or ring sizes show up here.
 */
import { describe, expect, test } from 'vitest';
import { isOutsideAtlasRing, slideUnder, stepOfSwipe } from './volume-slide.ts';

const side = 360;
/**
 * Wider than high on purpose: the centre is 10 + 185 = 195 across and 100 + 180 = 280 down, while
 * the ring's scale comes from the height alone.
 */
const box = { left: 10, top: 100, width: 370, height: side } as DOMRect;
const centre = { x: 195, y: 280 };

test.each([
  ['hexagrams', 100, true],
  ['hexagrams', 150, false],
  ['hexagrams', 200, true],
  ['terms', 50, true],
  ['terms', 100, false],
  ['terms', 188, false],
  ['natal', 100, false],
  ['natal', 195, true],
] as const)('on %s, %d pixels from the middle, a finger may leaf: %s', (volume, distance, may) => {
  const place = { x: centre.x + distance, y: centre.y };
  expect(isOutsideAtlasRing(place, volume, box)).toBe(may);
});

test('a small ring leaves a finger room in its middle', () => {
  const small = { left: 0, top: 0, width: 150, height: 150 } as DOMRect;
  expect(isOutsideAtlasRing({ x: 75 + 57, y: 75 }, 'terms', small)).toBe(true);
});

describe('a swipe', () => {
  // A fifth of 360 is 72, so 73 slow pixels suffice and 60 do not. From 650 pixels per second on,
  // speed alone decides, even against a way of 200.
  test.each([
    ['a flick, however short', -5, -700, 1],
    ['a slow way of a fifth', 73, 0, -1],
    ['a short slow one', -60, -300, 0],
    ['a flick back at the end of a long way', -200, 700, -1],
  ])('%s', (_, dx, pixelsPerSecond, step) => {
    expect(stepOfSwipe(dx, pixelsPerSecond, side)).toBe(step);
  });

  test('moves the strip a quarter as far where there is nothing more', () => {
    // At this distance the curve has all but reached its limit: a third of 360, or a quarter of
    // that.
    expect(slideUnder(-2000, side, true)).toBeCloseTo(-120);
    expect(slideUnder(-2000, side, false)).toBeCloseTo(-30);
  });
});
