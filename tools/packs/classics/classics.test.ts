/*
 * Checks how the old books are cut into chapters and paragraphs, turned into Simplified
 * characters, and quoted in Traditional or in translation. The hexagram and month tests read the
 * real text files through readOldBook, so a changed text can fail them as well as changed code.
 */
import { expect, test } from 'vitest';
import { checkTranslatedQuotation, placeOfQuotation } from './build-classics.ts';
import { readOldBook, textOf } from './old-text.ts';
import { traditionalQuoting } from './quotations.ts';
import { simplifiedOf } from './simplified.ts';

/**
 * readChapter puts "hex-" before names that are all digits, so other chapters of the book drop out
 * here.
 */
const hexagrams = readOldBook('zhouyi').filter(({ id }) => id.startsWith('hex-'));

test('every hexagram has its judgment, six lines, and a word on each of them', () => {
  expect(hexagrams).toHaveLength(64);
  for (const { id, sections } of hexagrams) {
    const ids = sections.flatMap(({ paragraphs }) => paragraphs.map((each) => each.id));
    expect(ids, id).toContain('gua');
    // A line labelled 用九 after the sixth would count on to yao.7, and yao.1.xiang has an ending;
    // the pattern leaves both out.
    expect(ids.filter((each) => /^yao\.[1-6]$/.test(each))).toHaveLength(6);
    // Two unlabelled lines at the start would both become "gua", which the checks above let pass.
    expect(new Set(ids).size, id).toBe(ids.length);
  }
});

test('a piece for each day is still one paragraph', () => {
  const [firstMonth] = readOldBook('liji');
  const [third] = firstMonth!.sections[0]!.paragraphs.slice(2);
  expect(third!.pieces.length).toBeGreaterThan(1);
  expect(textOf(third!)).not.toContain('|');
});

test('words that keep their form in old texts keep it in Simplified characters', () => {
  expect(simplifiedOf('乾道變化，无咎。')).toBe('乾道变化，无咎。');
  // 乾胏 is a longer key than 乾 and is tried first, so 乾 changes here.
  expect(simplifiedOf('噬乾胏')).toBe('噬干胏');
});

test('what is quoted stands in Traditional characters as the old text has it', () => {
  const inTraditional = traditionalQuoting('係小子，失丈夫。征凶。');
  expect(inTraditional('“系小子”，就会“征凶”。')).toBe('「係小子」，就會「征凶」。');
});

test('a quotation is found wherever it stands, and nothing is quoted that no text says', () => {
  expect(placeOfQuotation('一阴一阳之谓道。')).toMatchObject({
    anchor: 'zhouyi.xici.a.11',
    traditionalWords: '一陰一陽之謂道。',
  });
  expect(() => placeOfQuotation('天下没有这句话。')).toThrow('No old text says');
});

test('a translated quotation has the words of its chapter, in languages that have one', () => {
  const place = placeOfQuotation('兑，正秋也，万物之所说也。');
  // Returns a function, so that expect makes the call itself and can catch what it throws.
  const check = (folder: string, words: string) => () =>
    checkTranslatedQuotation(words, place, folder, 'natal.json, 七赤金星.quote');
  expect(check('en', 'Duì is mid-autumn, in which all things take joy.')).not.toThrow();
  expect(check('de', 'Duì ist die Mitte des Herbstes.')).not.toThrow();
  expect(check('en', 'Duì is the middle of autumn.')).toThrow('natal.json, 七赤金星.quote');
});
