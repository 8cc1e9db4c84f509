/*
 * Checks the geometry of the strip with plain numbers and no pen: where longitudes fall, how high
 * the curve runs, and that a placed label touches neither the curve nor the edges.
 */
import { describe, expect, it } from 'vitest';
import { placeLabel } from './place-label.ts';
import { declinationY, equatorY, stripX, sunCurve, wholeYear } from './sun-curve.ts';

// Between the margins lie 288 units. Longitude 0 is 45 degrees after the start, so 16 + 288 / 8 =
// 52; 675 is the end of the year and must not wrap back to 16.
it.each([
  ['立春', 315, 16],
  ['the next 立春', 675, 304],
  ['春分', 0, 52],
  ['夏至', 90, 124],
])('puts %s in its place of the year', (_, longitude, x) => {
  expect(stripX(longitude, 320)).toBeCloseTo(x);
});

it('reaches highest at 夏至 and crosses the equator at 秋分', () => {
  // The equator is at 52 and the amplitude is 30, which leaves 22.
  expect(declinationY(90, 100)).toBeCloseTo(22);
  expect(declinationY(180, 100)).toBeCloseTo(equatorY(100));
});

describe('a label under the crest', () => {
  it.each([
    ['on a tablet', 700, 110, 1],
    ['on a small phone', 288, 110, 1],
    ['in large letters on a small phone', 288, 220, 1.6],
  ])('%s is clear of the curve and the edges', (_, width, textWidth, growth) => {
    const size = { width, height: 120 * growth };
    const shapes = [{ width: textWidth, height: 12 * growth }];
    const levels = (height: number) => [equatorY(size.height) - 3 - height / 2];
    const wish = { anchor: 0.5, x: stripX(90, width), shapes, levels } as const;
    const place = placeLabel(size, wish)!;
    const right = place.x + place.scale * textWidth;
    const bottom = place.top + place.scale * 12 * growth;
    expect(place.x).toBeGreaterThanOrEqual(0);
    expect(right).toBeLessThanOrEqual(width);
    // Looks for sampled curve points strictly inside the label's box; touching its border is
    // allowed.
    const struck = sunCurve(wholeYear, size).filter(
      ([x, y]) => x > place.x && x < right && y > place.top && y < bottom,
    );
    expect(struck).toEqual([]);
  });
});
