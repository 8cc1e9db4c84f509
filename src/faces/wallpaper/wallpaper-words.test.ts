/*
 * Checks that the year's name and the day beside it both follow the lunar year.
 */
import { expect, test } from 'vitest';
import { readingOn } from '#calendar/clock-reading.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { sceneTimeOf } from '../painting/scene-time.ts';
import { lunarDateLine, yearLabel } from './wallpaper-words.ts';

// The first date lies after New Year but before spring begins, the second the other way round; a
// year counted from spring would fail both.
test.each([
  [{ year: 2025, month: 1, day: 30 }, '乙巳年正月初二'],
  [{ year: 2026, month: 2, day: 10 }, '乙巳年腊月廿三'],
])('between New Year and the beginning of spring, %o is in its own lunar year', (date, words) => {
  const [text, time] = [textInNode('zh'), sceneTimeOf(readingOn(date, 12), 480)];
  expect(yearLabel(text, time) + lunarDateLine(text, time)).toBe(words);
});
