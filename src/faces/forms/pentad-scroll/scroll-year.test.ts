/*
 * Checks positions and panel lists at fixed local times, eight hours ahead of UTC. Offsets are
 * compared in rounded hundredths.
 */
import { expect, test } from 'vitest';
import { offsetBeforeRoll, scrollNow, scrollOffset, shownTerms } from './scroll-year.ts';

const at = (local: string) => scrollNow(Date.parse(`${local}+08:00`), 480);

test('the mark stands over the present pentad and crosses its middle', () => {
  const now = at('2026-03-25T15:40');
  expect([now.term.name, now.pentad, Math.round(100 * now.share)]).toEqual(['春分', 0, 93]);
  // Over a whole pentad the strip moves 28.08, which is 0.18 of a 156 wide cell.
  expect([0, 1].map((share) => Math.round(100 * scrollOffset(1, 0, share)))).toEqual([
    23504, 20696,
  ]);
});

test('the scroll begins with 立春, under which the old year is rolled up', () => {
  const names = (local: string, isTurning = false) =>
    shownTerms(at(local), 480, isTurning).map(({ term }) => term.name);
  expect(names('2026-02-05T12:00')).toEqual(['立春']);
  expect(names('2026-02-05T12:00', true)).toEqual(['大寒', '立春']);
  expect(names('2026-03-25T12:00')).toEqual(['雨水', '惊蛰', '春分']);
  // One panel, last cell, full share: 299 - 390 - 14.04 = -105.04.
  expect(Math.round(100 * offsetBeforeRoll(2))).toBe(-10504);
});
