/*
 * Checks the parser and the formatter together, from source text to finished sentence, with the
 * plural rules of `Intl`. One test goes through `createText` instead, where texts of two languages
 * meet.
 */
import { expect, test } from 'vitest';
import { formatMessage, type PluralForm, parseMessage } from './message-format.ts';
import { createText } from './text.ts';
import type { Words } from './words/words.ts';

const format = (source: string, values: Record<string, string | number>, language = 'en') => {
  const rules = new Intl.PluralRules(language);
  return formatMessage(parseMessage(source), values, (count): PluralForm => rules.select(count));
};

test('an exact 0, 1 or 2 has its own form in every language', () => {
  const source = '{n, plural, zero{none} one{one} two{two} other{{n}}}';
  // Japanese puts every count under "other", so "one" and "two" can come only from the exact
  // forms; 3 has none and falls to "other".
  expect([0, 1, 2, 3].map((n) => format(source, { n }, 'ja')).join()).toBe('none,one,two,3');
});

test('a form that is missing gives the next best', () => {
  // Arabic calls 2 "two". Without that form "few" stands in, and without "few" it is "other",
  // never "one".
  expect(format('{n, plural, few{few} other{other}}', { n: 2 }, 'ar')).toBe('few');
  expect(format('{n, plural, one{one} other{other}}', { n: 2 }, 'ar')).toBe('other');
});

test('a select takes the name of an enumeration member', () => {
  const source = '{day, select, next{Tomorrow} other{{day}}}';
  expect(format(source, { day: 'Day.next' })).toBe('Tomorrow');
  expect(format(source, { day: 'never' })).toBe('never');
});

test('numbers are plain, and apostrophes quote nothing', () => {
  // A value is put in as it is: the "{n}" inside `who` isn't filled again.
  expect(format("l'{n} d'{who}", { n: -1234567, who: '{n}' }, 'ar')).toBe("l'-1234567 d'{n}");
});

test.each([
  ['{n', 'expected'],
  ['n}', 'without'],
  ['{n, plural, one{1}}', 'other'],
  ['{n, number}', 'plural'],
  ['{n, plural, =0{none} other{}}', 'none of zero'],
  ['{n, select, a{1} a{2} other{}}', 'new name'],
])('%s is malformed', (source, problem) => {
  expect(() => parseMessage(source)).toThrow(problem);
});

test('a borrowed text counts as its own language does', () => {
  const counted = '{count, plural, one{# one} few{# few} other{# other}}'.replaceAll(
    '#',
    '{count}',
  );
  const file = { own: { hexagramTimes: counted }, english: { meTimes: counted } };
  const text = createText('ru', { ...file, words: {} as Words, hexagrams: {} });
  // Russian counts 21 as "one", English as "other", so the borrowed text must keep English rules.
  expect(text('hexagramTimes', { count: 21 })).toBe('21 one');
  expect(text('meTimes', { count: 21 })).toBe('21 other');
});
