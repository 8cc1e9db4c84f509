/*
 * Checks the numbers behind the drawn skies against values that can be worked out by hand, and the
 * seeded stars and hills against fixed bounds.
 */
import { describe, expect, it } from 'vitest';
import { farRidgeNoise, nearRidgeNoise } from './ridges.ts';
import { horizontalAtFixedLatitude, lastIndexAtMost, phaseFraction } from './sky-numbers.ts';
import { starSpecks } from './star-specks.ts';

const degrees = 180 / Math.PI;

describe('drawn skies', () => {
  // At noon the altitude is 90 - 34.4 + declination: 55.6 at an equinox and 79.04 with 23.44. The
  // azimuth counts from the south, so sunset lies at 90.
  it.each([
    ['noon at an equinox', 0, 0, 55.6, 0],
    ['sunset at an equinox', 90, 0, 0, 90],
    ['noon at the summer solstice', 0, 23.44, 79.04, 0],
  ])('place the sun: %s', (_, hourAngle, declination, altitude, azimuth) => {
    const place = horizontalAtFixedLatitude(hourAngle, declination / degrees);
    expect(place.altitude * degrees).toBeCloseTo(altitude);
    expect(place.azimuth * degrees).toBeCloseTo(azimuth);
  });

  it('count angles and places', () => {
    expect([phaseFraction(-90), phaseFraction(720)]).toEqual([0.75, 0]);
    // 0 is below all the values and still gives the first place.
    expect([0, 3, 9].map((most) => lastIndexAtMost([1, 3, 5], most))).toEqual([0, 1, 2]);
  });

  it('have the same stars and hills on every device', () => {
    // The first draw of the generator, worked out by hand: (1664525 * 7 + 1013904223) / 2^32.
    expect(starSpecks[0]!.x).toBeCloseTo(1025555898 / 2 ** 32, 9);
    expect(starSpecks).toHaveLength(40);
    const shares = Array.from({ length: 50 }, (_, step) => step / 50);
    for (const noise of [farRidgeNoise, nearRidgeNoise]) {
      const heights = shares.map(noise);
      expect(Math.max(...heights) - Math.min(...heights)).toBeGreaterThan(0.4);
      // Five waves add up to at most 1 + 1/2 + 1/3 + 1/4 + 1/5 = 2.283, and 2.283 / 3.2 is 0.714.
      expect(Math.max(...heights.map((height) => Math.abs(height - 0.5)))).toBeLessThan(0.72);
    }
  });
});
