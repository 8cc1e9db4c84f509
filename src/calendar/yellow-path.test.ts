/*
 * Holds the short way of finding a month's yellow-path days against the full timeline of each day,
 * through whole years in three zones. Both sides share one clock, so they can differ only in their
 * reckoning.
 */
import { beforeAll, expect, test } from 'vitest';
import { dayTimeline } from './day-timeline.ts';
import { monthLength } from './gregorian.ts';
import { ensureTimeZoneDatabase } from './time-zones.ts';
import { yellowPathDays } from './yellow-path.ts';
import { ZoneClock } from './zone-clock.ts';

const device = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };

beforeAll(ensureTimeZoneDatabase);

test.each([
  ['Asia/Shanghai', 2026],
  ['America/New_York', 2027],
  ['Pacific/Kiritimati', 2100],
])('in %s all days of %i are as the whole almanac says', (zone, year) => {
  const clock = new ZoneClock(zone, device);
  const settings = { dayPolicy: 'civil_00', apparentSolarTime: false } as const;
  for (let month = 1; month <= 12; month++) {
    const days = Array.from({ length: monthLength(year, month) }, (_, index) => index + 1);
    const said = days.filter(
      (day) => dayTimeline(clock, { year, month, day }, settings).officers.isHuangdao,
    );
    // The set keeps the rising order in which days were added, so plain list equality will do.
    expect([...yellowPathDays(clock, year, month)]).toEqual(said);
  }
});
