/*
 * Lays out three real chapters for three languages in four window sizes and checks rules that hold
 * for any good page, not exact positions. A last test covers windows for which there are no
 * metrics.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, test } from 'vitest';
import { type ClassicChapterText, parseChapter } from '#backend/classics/classics-texts.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { chapterInColumns } from './chapter-in-columns.ts';
import { layoutVerticalChapter, type VColumn, type VPage } from './layout-chapter.ts';
import { verticalMetricsFor } from './vertical-metrics.ts';

const chapterOf = (name: string): ClassicChapterText => {
  const file = new URL(`../../../assets/packs/classics/v1/${name}.json`, import.meta.url);
  return parseChapter(readFileSync(file, 'utf8'), name) as ClassicChapterText;
};

/**
 * From a narrow single page to a large one with letters at 1.3, so that columns break at many
 * different places.
 */
const windows = [
  { width: 244, textScale: 1, isWide: false },
  { width: 314, textScale: 1, isWide: false },
  { width: 591, height: 250, textScale: 1, isWide: true },
  { width: 1040, height: 690, textScale: 1.3, isWide: true },
];

/**
 * Takes half the size per character in place of a real font: a word of 4 letters at size 20 is 40
 * long. Results therefore do not depend on installed fonts.
 */
const measure = (word: string, size: number) => word.length * size * 0.5;
const textOf = (columns: readonly VColumn[]): string =>
  columns.flatMap(({ cells }) => cells.map(({ text }) => text)).join('');

describe.each(['zhouyi/hex-1', 'zhouyi/hex-11', 'zhouyi/xici-a'])('%s', (name) => {
  const chapter = chapterOf(name);
  test.each(['zh-Hans', 'zh-Hant', 'de'])('stands well in columns for %s', (languageTag) => {
    // There is a German interface but the translation asked for is English.
    const translationLanguage = languageTag === 'de' ? 'en' : languageTag;
    const shown = { chapter, mode: 'translation', languageTag, translationLanguage } as const;
    const inColumns = chapterInColumns(shown, undefined, textInNode('zh'));
    for (const window of windows) {
      const metrics = verticalMetricsFor(window)!;
      const { pages } = layoutVerticalChapter(inColumns, metrics, measure);
      // Blank columns have no cells, so they must go before the first and last cells are looked
      // at.
      const columns = pages.flat().filter(({ role }) => role !== 'blank');
      expect(columns.filter(({ cells }) => cells[0]!.kind === 'close')).toEqual([]);
      expect(columns.filter(({ cells }) => cells.at(-1)!.kind === 'open')).toEqual([]);
      expect(pages.filter((page: VPage) => page.at(-1)!.role === 'section')).toEqual([]);
      expect(pages.every((page) => page.length <= metrics.columnsPerPage)).toBe(true);
      // Nothing is lost on the way.
      const paragraphs = inColumns.items.flatMap((item) => ('anchor' in item ? [item] : []));
      // A label of up to three characters stands inside the body column, a longer one in columns
      // of its own. Taking both roles gives label and text in order either way. Whitespace is
      // removed from the expected text before comparing.
      const body = columns.filter(({ role }) => role === 'body' || role === 'label');
      expect(textOf(body)).toBe(
        paragraphs
          .map(({ label = '', text }) => `${label}${text}`)
          .join('')
          .replace(/\s/g, ''),
      );
    }
  });
});

test.each([
  ['letters are too large', { width: 314, textScale: 1.31, isWide: false }],
  ['the window is too narrow', { width: 140, textScale: 1, isWide: false }],
])('there are no columns where %s', (_, window) => {
  // A width of 314 is accepted above at scale 1, so in the first case the letters alone rule the
  // columns out.
  expect(verticalMetricsFor(window)).toBeUndefined();
});
