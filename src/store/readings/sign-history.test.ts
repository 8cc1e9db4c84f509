/*
 * Checks on which days a daily draw still counts as today's, and how far back the recent history
 * reaches, with signs computed by the real engine.
 */
import { beforeAll, expect, test } from 'vitest';
import { msPerDay } from '#calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { type CastingRequest, castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { utcDevice } from '#signs/engine/stored-signs.fixture.ts';
import { dailyRecordCoversDate, recentActionHistory } from './sign-history.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * Unless overridden, the instant is noon UTC on 5 March 2026, 20:00 in Shanghai; anchorDate
 * doesn't move it.
 */
const draw = (anchorDate: string, fields: Partial<CastingRequest> = {}) =>
  SignEngine.compute(
    castingRequest({
      instantMs: Date.UTC(2026, 2, 5, 12),
      methodKind: 'daily',
      anchorDate,
      homeTimezone: 'Asia/Shanghai',
      tzLabel: 'Asia/Shanghai',
      ...fields,
    }),
  );

// 17:00 UTC is 01:00 on 6 March in Shanghai but noon on the 5th in New York. In Auckland 12:00 UTC
// is already the 6th, yet the draw's own zone still has the 5th.
test.each([
  ['later on the day of the draw', '2026-03-05', 'Asia/Shanghai', Date.UTC(2026, 2, 5, 15), true],
  ['the next morning', '2026-03-05', 'Asia/Shanghai', Date.UTC(2026, 2, 5, 17), false],
  [
    'at home, where it is still the day',
    '2026-03-05',
    'America/New_York',
    Date.UTC(2026, 2, 5, 17),
    true,
  ],
  [
    'where it was drawn, still the day',
    '2026-03-05',
    'Pacific/Auckland',
    Date.UTC(2026, 2, 5, 12),
    true,
  ],
] as const)('today’s draw: %s', (_, anchorDate, zone, nowMs, covers) => {
  const signs = [draw('2026-03-01'), draw(anchorDate)];
  expect(dailyRecordCoversDate(signs, zone, nowMs, utcDevice)).toBe(covers);
});

test('a recent cast is one of the last thirty days', () => {
  const signs = [draw('2026-03-05')];
  const thirtyDays = 30 * msPerDay;
  // The limit is inclusive: one millisecond past thirty days drops the cast.
  const at = (ms: number) => recentActionHistory(signs, signs[0]!.input.instantMs + ms).length;
  expect([at(thirtyDays), at(thirtyDays + 1)]).toEqual([1, 0]);
});
