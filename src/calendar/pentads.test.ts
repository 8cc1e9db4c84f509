/*
 * Checks that the snapshot of a moment and the timeline of its day agree on the pentad, counted
 * from 0 within the solar term.
 */
import { beforeAll, expect, test } from 'vitest';
import { dayTimeline } from './day-timeline.ts';
import { momentSnapshotAt } from './moment.ts';
import { ensureTimeZoneDatabase } from './time-zones.ts';
import { ZoneClock } from './zone-clock.ts';

const device = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };
const settings = { dayPolicy: 'civil_00', apparentSolarTime: false } as const;

beforeAll(ensureTimeZoneDatabase);

// In summer a third of a term is longer than five days.
test.each([
  ['2026-06-10T23:59+08:00', 0],
  ['2026-06-11T00:01+08:00', 1],
  ['2026-06-11T12:00+08:00', 1],
  ['2026-06-16T08:00+08:00', 2],
])('at %s the moment and the day are in the same pentad', (time, pentad) => {
  // The first two rows lie two minutes apart across midnight in Shanghai and differ, so the pentad
  // has to change with the local date.
  const clock = new ZoneClock('Asia/Shanghai', device);
  const instantMs = Date.parse(time);
  const { termStatus } = momentSnapshotAt(instantMs, clock.offsetMinutesAt(instantMs));
  expect(termStatus.pentad).toBe(pentad);
  const { term } = dayTimeline(clock, clock.localDate(instantMs), settings);
  expect(term.pentad).toBe(pentad);
});
