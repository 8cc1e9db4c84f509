/*
 * Holds the field model to a table of published values, then tries the special cases: the poles,
 * the ends of the valid years and the borders between zones.
 */
import { expect, test } from 'vitest';
import { magneticZoneOf, wmm2025Field } from './magnetic-field.ts';
import published from './wmm2025-published.data.json' with { type: 'json' };

test('agrees with the values published for the model', () => {
  expect(published).toHaveLength(100);
  for (const [year, heightKm, latitude, longitude, horizontalNt, declination] of published) {
    const field = wmm2025Field(latitude!, longitude!, year!, heightKm!);
    expect(field.horizontalNt).toBeCloseTo(horizontalNt!, 1);
    expect(Math.abs(field.declinationDegrees - declination!)).toBeLessThan(0.0051);
  }
});

// Exactly at a pole the model takes a branch of its own, since the usual one divides by a cosine
// that vanishes there. 90 * 0.999999 is 89.99991, close enough to compare but still in the usual
// branch.
test.each([90, -90])('at latitude %d goes on from the field beside it', (pole) => {
  for (const longitude of [-120, 0, 75]) {
    const there = wmm2025Field(pole, longitude, 2026.5);
    const beside = wmm2025Field(pole * 0.999999, longitude, 2026.5);
    expect(there.declinationDegrees).toBeCloseTo(beside.declinationDegrees, 2);
    expect(there.horizontalNt).toBeCloseTo(beside.horizontalNt, 0);
  }
});

test('holds from 2025 to 2030', () => {
  expect(() => wmm2025Field(0, 0, 2030)).not.toThrow();
  expect(() => wmm2025Field(0, 0, 2030.001)).toThrow('当前年份 2030.001 超出范围');
  expect(() => wmm2025Field(0, 0, 2024)).toThrow('当前年份 2024.0 超出范围');
  // NaN would slip through both range comparisons, so it is refused before them.
  expect(() => wmm2025Field(Number.NaN, 0, 2026)).toThrow('cannot be NaN');
});

test.each([
  [Number.NaN, 'disabled'],
  [1999.9, 'disabled'],
  [2000, 'warning'],
  [6000, 'normal'],
])('a field of %d nT is %s', (horizontalNt, zone) => {
  expect(magneticZoneOf(horizontalNt)).toBe(zone);
});
