/*
 * Checks the status line and the pentads of a term against fixed moments in Shanghai. Each case
 * builds a day from a clock time, passes it through shownTerm and compares the result with English
 * words or a date. The moments lie close to a term's start or well away from it, so that the
 * changes of wording are covered.
 */
import { beforeAll, expect, it } from 'vitest';
import { solarTermOccurrenceAt } from '#calendar/solar-terms.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import type { DayContext } from '#days/day-context.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { pentadsOf, shownTerm, termPageStatus } from './term-timing.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * The offset is written twice and must agree: +08:00 in the parsed time and 480 minutes for the
 * term. The cast hides that just three fields are filled; code under test that reads another finds
 * undefined.
 */
function dayInShanghai(clockTime: string): DayContext {
  const instantMs = Date.parse(`${clockTime}+08:00`);
  const device = { id: 'UTC', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };
  const clock = new ZoneClock('Asia/Shanghai', device);
  return { instantMs, clock, currentTerm: solarTermOccurrenceAt(instantMs, 480) } as DayContext;
}

it.each([
  ['2025-02-03T08:00', 1, 'Begins today at 22:10'],
  ['2026-03-25T12:00', 1, 'Began 49 days ago'],
  ['2026-03-25T12:00', 4, 'Day 6 · Clear and Bright in 11 days'],
  ['2026-04-04T01:00', 4, 'Day 16 · Clear and Bright is near'],
  ['2026-03-25T12:00', 24, 'Begins in 301 days'],
  ['2026-04-04T12:00', 5, 'Begins tomorrow at 02:40'],
  ['2026-04-05T01:00', 4, 'Clear and Bright · today at 02:40'],
  ['2026-04-05T01:00', 5, 'Begins today at 02:40'],
])('at %s in Shanghai, says of term %d: %s', (clockTime, number, status) => {
  const day = dayInShanghai(clockTime);
  // The table counts terms from 1 and shownTerm from 0, so 24 becomes index 23.
  const shown = shownTerm(day, number - 1);
  const words = termPageStatus(textInNode('en'), shown, day);
  expect(words.replaceAll('\u00a0', ' ')).toBe(status);
});

it('goes on to the day on which the next term begins, and so does its last pentad', () => {
  const day = dayInShanghai('2026-04-05T01:00');
  const { pentads, present } = pentadsOf(shownTerm(day, 3), day);
  expect(present).toBe(2);
  expect(pentads[2]!.lastDate).toMatchObject({ month: 4, day: 5 });
});
