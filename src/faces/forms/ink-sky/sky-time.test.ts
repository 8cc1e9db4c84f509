/*
 * Checks the sky's clock, its tones and the sun's arc against one summer day with sunrise at 300
 * and sunset at 1140.
 */
import { expect, test } from 'vitest';
import { type SkyMinutes, skyTimeAt, skyTonesAt, sunPoint } from './sky-time.ts';

const summer: SkyMinutes = {
  ...{ sunStatus: 'rise_set', sunrise: 300, sunset: 1140, dawn: 270, dusk: 1170 },
  ...{ moonStatus: 'none', moonrise: undefined, moonset: undefined, lastMoonset: undefined },
};

// Minute 720 is half way through this day, so it lands half way between 360 and 1080. Without
// usable rises the minute comes back unchanged.
test('on the sky’s own clock the sun rises at 6:00 and sets at 18:00', () => {
  expect([300, 720, 1140].map((minute) => skyTimeAt(minute, summer))).toEqual([360, 720, 1080]);
  expect(skyTimeAt(500, undefined)).toBe(500);
  expect(skyTimeAt(500, { ...summer, sunStatus: 'always_up' })).toBe(500);
  expect(skyTonesAt(360)).toMatchObject({ glowStrength: 0.7, stars: 0.1 });
});

test('the sun goes over the hills by day only', () => {
  const [rise, noon, night] = [300, 720, 1200].map((minute) => sunPoint(minute, summer));
  expect([rise, noon, night]).toEqual([{ x: 110, y: 300 }, { x: 339, y: 110 }, undefined]);
});
