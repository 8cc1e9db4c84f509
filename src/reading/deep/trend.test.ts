/*
 * Checks the title, verdict and body that trendSummary puts together from the real text sets, for
 * no moving line, one, several and all six. The helper derives the changed hexagram from the
 * moving lines, so a case names only where it starts and which lines move.
 */
import { expect, test } from 'vitest';
import { trendTextsIn } from '#l10n/build/whole-sets.ts';
import type { TrendTexts } from '#l10n/text-sets.ts';
import { changedLines, hexagramForLines, hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramByNumber } from '#signs/tables/hexagrams.ts';
import { trendSummary } from './trend.ts';

const trendOf = (number: number, movingLines: readonly number[], language = 'en') =>
  trendSummary(trendTextsIn(language) as unknown as TrendTexts, {
    primary: hexagramByNumber(number),
    changed: hexagramForLines(changedLines(hexagramLines(number), movingLines)),
    movingLines,
  })!;

test.each([
  [11, [], 'Trend · 泰 Unchanged', 'Forward', /remains still for now: The way is open/],
  [1, [6], 'Trend · 乾 to 夬', 'Withdraw', /^Qián: rhythm set, .* next turn\.$/],
  [1, [1], 'Trend · 乾 to 姤', 'Steady', /Change at the first line: .* smallest step\.$/],
  [11, [5, 2], 'Trend · 泰 to 既济', 'Settled', /Change at the fifth line: .* take charge\.$/],
  [1, [1, 2, 3, 4], 'Trend · 乾 to 观', 'Withdraw', /Four lines .* rests with 观\.$/],
  [1, [1, 2, 3, 4, 5, 6], 'Trend · 乾 to 坤', 'Settled', /overturns into 坤\.$/],
])('where %s leads with the lines %j', (number, lines, title, verdict, ending) => {
  expect(trendOf(number, lines)).toEqual({ title, verdict, body: expect.stringMatching(ending) });
});

test('lines that change into nothing have no trend', () => {
  const reading = { primary: hexagramByNumber(1), movingLines: [3, 3, 0] };
  const texts = trendTextsIn('zh-Hans') as unknown as TrendTexts;
  expect(trendSummary(texts, reading)).toBeUndefined();
});
