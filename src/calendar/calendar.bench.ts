/*
 * Lists pieces of calendar work to be timed, from a single call to a month of timelines. The time
 * zones are loaded and the clock is made once, on import, so no run includes that setup. Runs give
 * nothing back.
 */
import type { Benchmark } from '../../tools/run/bench-types.ts';
import { msPerDay } from './clock-reading.ts';
import { dayTimeline } from './day-timeline.ts';
import { yearStartsUnder } from './lunar-date.ts';
import { computeSkyDay } from './sky-day.ts';
import { sunLongitudeVsop87d } from './solar-longitude.ts';
import { solarTermsOfYear } from './solar-terms.ts';
import { ensureTimeZoneDatabase } from './time-zones.ts';
import { ZoneClock } from './zone-clock.ts';

await ensureTimeZoneDatabase();
const clock = new ZoneClock('Asia/Shanghai', {
  id: '',
  offsetMinutesAt: () => 0,
  abbreviationAt: () => 'UTC',
});

/** Terms and observances are kept once found, so each run takes a year that is still new. */
let coldYear = 1901;

/**
 * Months count from 0, so this is 20 June, 16:00 UTC: midnight of 21 June in Shanghai, eight hours
 * ahead.
 */
const midnightMs = Date.UTC(2024, 5, 20, 16);
const day = { startMs: midnightMs, endMs: midnightMs + msPerDay };

export default [
  { name: 'Table of lunar years', aim: '0.5 ms', run: () => void yearStartsUnder('lunar-hko/2') },
  { name: 'Longitude of the Sun', run: () => void sunLongitudeVsop87d(2451545) },
  {
    name: 'Solar terms of a new year',
    aim: '5 ms',
    run: () => void solarTermsOfYear(coldYear++, 480),
  },
  {
    name: 'Almanac of a month',
    run() {
      // One run covers all thirty days of June; this day hides the span of the same name above.
      for (let day = 1; day <= 30; day++) {
        dayTimeline(
          clock,
          { year: 2024, month: 6, day },
          { dayPolicy: 'civil_00', apparentSolarTime: false },
        );
      }
    },
  },
  {
    name: 'Sun and Moon of a day',
    aim: '5 ms',
    run: () => void computeSkyDay(day, 31.23, 121.47),
  },
] satisfies Benchmark[];
