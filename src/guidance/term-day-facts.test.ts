/*
 * Checks the facts around a term that begins at 23:48 in Shanghai: on its day before that moment,
 * two minutes after it, and on the evening before. Fields that a row doesn't list aren't compared.
 */
import { beforeAll, expect, test } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { termDayFacts } from './term-day-facts.ts';

const device = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };

beforeAll(ensureTimeZoneDatabase);

test.each([
  ['2026-06-05T22:00+08:00', { termToday: '芒种', termTimeToday: '23:48' }],
  ['2026-06-05T23:50+08:00', { termToday: '芒种', daysToNextTerm: 16 }],
  ['2026-06-04T23:50+08:00', { termToday: undefined, daysToNextTerm: 1 }],
])('at %s', (time, facts) => {
  expect(termDayFacts(Date.parse(time), new ZoneClock('Asia/Shanghai', device))).toMatchObject(
    facts,
  );
});
