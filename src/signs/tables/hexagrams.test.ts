/*
 * Checks the hexagram and trigram tables against each other and against known names, through the
 * same lookups that the rest of the code uses.
 */
import { expect, test } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import {
  changedLines,
  hexagramForLines,
  hexagramLines,
  invertedLines,
  nuclearLines,
  reversedLines,
} from './hexagram-lines.ts';
import { localizedHexagramGloss } from './hexagram-meanings.ts';
import { hexagramFullName } from './hexagram-names.ts';
import { hexagramByNumber, hexagrams, localizedHexagramName } from './hexagrams.ts';
import { trigramByName, trigramOf } from './trigrams.ts';

test('every pattern of six lines is one hexagram', () => {
  // Goes from number to lines and back. If two hexagrams had the same lines, the later would take
  // the other's place in the map and a number would come back wrong.
  const numbers = hexagrams.map(({ number }) => hexagramForLines(hexagramLines(number)).number);
  expect(numbers).toEqual(Array.from({ length: 64 }, (_, index) => index + 1));
  expect(() => hexagramForLines([true, false, true])).toThrow('无效卦画: 101');
  expect(() => hexagramByNumber(0)).toThrow('1 to 64, not 0');
});

test('hexagrams are found from each other', () => {
  const name = (lines: readonly boolean[]) => hexagramForLines(lines).name;
  const zhun = hexagramLines(3);
  expect(name(changedLines(zhun, [1]))).toBe('比');
  expect(changedLines(zhun, [3, 3, 0, 7])).toEqual(zhun);
  expect(name(nuclearLines(zhun))).toBe('剥');
  expect(name(invertedLines(zhun))).toBe('鼎');
  expect(name(reversedLines(zhun))).toBe('蒙');
});

test('trigrams stand where the compass has them', () => {
  expect(trigramByName('离')).toMatchObject({ number: 3, bearing: 180, direction: '南' });
  expect(trigramOf('离')).toBe('li');
  expect(trigramOf('li')).toBe('li');
  expect(() => trigramOf('Li')).toThrow('Unknown trigram name/key: Li');
});

test('names follow the language', () => {
  // The cast to never lets the entries be passed on without checks for undefined.
  const [sui, dui, xian] = [17, 58, 31].map(hexagramByNumber) as [never, never, never];
  expect((['ja', 'zhHant', 'zh', 'en'] as const).map((l) => localizedHexagramName(l, sui))).toEqual(
    ['随', '隨', '随', '随'],
  );
  expect(hexagramFullName('zh', dui)).toBe('兑为泽');
  expect(hexagramFullName('ja', dui)).toBe('兌為沢');
  expect(hexagramFullName('zhHant', xian)).toBe('澤山咸');
});

test('no two hexagrams give the same advice', () => {
  for (const localeName of ['zh', 'zh_Hant', 'en'] as const) {
    const text = textInNode(localeName);
    const advice = hexagrams.map((hexagram) => localizedHexagramGloss(text, hexagram));
    // Empty advice is dropped first, so a missing text fails here just as a repeated one does.
    expect(new Set(advice.filter(Boolean)).size).toBe(64);
  }
});
