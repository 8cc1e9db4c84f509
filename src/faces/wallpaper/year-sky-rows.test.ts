/*
 * Measures the length of daylight from the painted pixels themselves, and compares June with
 * December in three latitudes.
 */
import { expect, test } from 'vitest';
import { msPerDay, msPerMinute } from '#calendar/clock-reading.ts';
import { rowsPerDay, yearSkyColumns, yearSkyStripPixels } from './year-sky-rows.ts';

/**
 * Each start is local midnight as an instant: Singapore's, 480 minutes ahead, falls at 16:00 UTC
 * the day before.
 */
const places = {
  Reykjavik: { latitude: 64.15, longitude: -21.94, startMs: Date.UTC(2026, 0, 1) },
  Singapore: {
    ...{ latitude: 1.35, longitude: 103.82 },
    startMs: Date.UTC(2026, 0, 1) - 480 * msPerMinute,
  },
  Sydney: {
    ...{ latitude: -33.87, longitude: 151.21 },
    startMs: Date.UTC(2026, 0, 1) - 600 * msPerMinute,
  },
};

/** Of a day of the year, by what is painted for it. */
function lightHours(place: keyof typeof places, month: number): number {
  // 21 June is day 171 counted from 0, so its first row is 513.
  const day = (Date.UTC(2026, month - 1, 21) - Date.UTC(2026, 0, 1)) / msPerDay;
  const firstRow = day * rowsPerDay;
  const pixels = yearSkyStripPixels({ ...places[place], firstRow, endRow: firstRow + 1 });
  const reds = pixels.filter((_, at) => at % 4 === 0);
  // A row's 720 columns span 24 hours, so 30 reddish-bright columns count as one hour of light.
  return (24 * reds.filter((red) => red > 128).length) / yearSkyColumns;
}

test.each([
  ['Reykjavik', 15],
  ['Singapore', 0],
  ['Sydney', -5],
] as const)(
  'in %s the light of June lasts %i hours longer than that of December',
  (place, hours) => {
    expect(Math.round(lightHours(place, 6) - lightHours(place, 12))).toBe(hours);
  },
);
