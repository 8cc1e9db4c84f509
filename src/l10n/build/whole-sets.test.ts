/*
 * Checks that a language with gaps in a set gets none of its own texts, while Traditional Chinese
 * is derived from Simplified.
 */
import { expect, test } from 'vitest';
import type { TextTree } from './text-folders.ts';
import { wholeTextsOf } from './whole-sets.ts';

test('a language that has only a part of a set reads all of it in English', () => {
  const english = { 1: 'Dragon.', 2: 'Frost.' };
  const korean = { 1: '용.', 2: '서리.' };
  const texts: Record<string, TextTree> = {
    en: english,
    'zh-Hans': { 1: '龙。', 2: '霜。' },
    de: { 1: 'Drache.' },
    ko: korean,
  };
  // There is no `zh-Hant` entry, so the empty tree leaves everything to conversion. German lacks
  // text 2, so its "Drache." is dropped as well.
  const textsIn = (folder: string) => texts[folder] ?? {};
  const read = (['zh_Hant', 'de', 'ko'] as const).map((name) => wholeTextsOf(name, textsIn));
  expect(read).toEqual([{ 1: '龍。', 2: '霜。' }, english, korean]);
});
