/*
 * Checks how clock times fall into the hundred parts, how high the water stands at both ends of
 * the day, and where the double-hours change.
 */
import { expect, test } from 'vitest';
import { readingOn } from '#calendar/clock-reading.ts';
import { keBranch, keReadingAt, waterLevel } from './ke-reading.ts';

const at = (hour: number, minute: number, second = 0, millisecond = 0) =>
  keReadingAt({
    ...readingOn({ year: 2026, month: 3, day: 25 }, hour, minute),
    ...{ second, millisecond },
  });

test('the day in a hundred parts begins at 23:00', () => {
  const start = at(23, 0);
  expect([start.ke, start.msIntoKe, waterLevel(start)]).toEqual([0, 0, 314]);
  // A hundredth of the day is 864 seconds, so 23:14:24 is the first moment of ke 1.
  expect(at(23, 14, 24).ke).toBe(1);
  expect(at(0, 0)).toMatchObject({ ke: 4, msIntoKe: 144_000 });
  const end = at(22, 59, 59, 999);
  expect([end.ke, Math.round(waterLevel(end))]).toEqual([99, 154]);
  expect([keBranch(at(0, 59)), keBranch(at(1, 0)), keBranch(end)]).toEqual([0, 1, 11]);
});
