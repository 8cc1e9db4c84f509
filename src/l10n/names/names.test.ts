/*
 * Pins down how names and dates are written in the app's languages, mostly in tables where each
 * row runs as a test of its own. The name tables cover conversion of characters and the fallbacks
 * taken when a language has no name. The date tables compare exact strings, some with their
 * no-break spaces and some with these turned into plain ones, depending on whether line breaks or
 * wording is at stake.
 */
import { expect, test } from 'vitest';
import { textInNode } from '../build/text-in-node.ts';
import type { Text } from '../text.ts';
import {
  chineseDayOfMonth,
  letterDay,
  longDate,
  shortDate,
  shortDay,
  shortDays,
  tightDay,
} from './date-words.ts';
import { convertHanScript } from './han-script.ts';
import { localizedCityName } from './places.ts';
import { localizedSolarTermName } from './solar-terms.ts';

// Longer words must win: 签 alone becomes 籤, but 签到 becomes 簽到. Were the single character replaced
// first, 签到 would no longer be found and would end as 籤到.
test.each([
  ['zhHant', '签', '籤'],
  ['zhHant', '签到', '簽到'],
  ['zhHant', '晨签', '晨籤'],
  ['zhHant', '鹰化为鸠', '鷹化為鳩'],
  ['zhHant', '无妄', '无妄'],
  ['ja', '无妄', '無妄'],
  ['ja', '归妹之随', '帰妹之随'],
  ['ja', '既济', '既済'],
  ['zh', '既济', '既济'],
] as const)('%s writes %s as %s', (language, simplified, converted) => {
  expect(convertHanScript(language, simplified)).toBe(converted);
});

// Tags are matched exactly, so `en-US` finds no table and the Chinese name comes back, as it does
// for 没有, which is no solar term.
test.each([
  ['en', '春分', 'Spring Equinox'],
  ['pt-PT', '春分', 'Equinócio da Primavera'],
  ['zh_Hant_HK', '惊蛰', '驚蟄'],
  ['ja', '惊蛰', '啓蟄'],
  ['ja', '春分', '春分'],
  ['en-US', '春分', '春分'],
  ['en', '没有', '没有'],
])('the solar term in %s: %s is %s', (tag, chinese, name) => {
  expect(localizedSolarTermName(tag, chinese)).toBe(name);
});

/**
 * The empty Traditional names make `zh-Hant-HK` fall through to `nameZh`.
 */
const beijing = {
  id: 1816670,
  name: 'Beijing',
  nameZh: '北京',
  nameJa: '北京市',
  nameZhHant: '',
  nameZhHk: '',
};
const mexicoCity = { ...beijing, id: 1, name: 'Mexico City', nameZh: '', nameJa: '' };

// Thai names go by id and Italian ones by English name, so Beijing's id under the name Hong Kong
// stays Hong Kong. Only the bare tag `it` is translated; `it-IT` gets the plain name.
test.each([
  [beijing, 'zh-Hant-HK', '北京'],
  [beijing, 'ja', '北京市'],
  [beijing, 'th', 'ปักกิ่ง'],
  [beijing, 'it', 'Pechino'],
  [beijing, 'it-IT', 'Beijing'],
  [beijing, 'ru', 'Beijing'],
  [mexicoCity, 'th-TH', 'Mexico City'],
  [mexicoCity, 'zh', 'Mexico City'],
  [mexicoCity, 'it', 'Città del Messico'],
  [{ ...beijing, name: 'Hong Kong' }, 'it', 'Hong Kong'],
])('%o in %s is %s', (city, tag, name) => {
  expect(localizedCityName(city, tag)).toBe(name);
});

// The unknown locale `xx` gets the English form.
test.each([
  ['en', 'Mar\u00a05'],
  ['zh', '3月5日'],
  ['zh_Hant_HK', '3月5日'],
  ['ja', '3月5日'],
  ['de', '5.\u00a0März'],
  ['ar', '5\u00a0مارس'],
  ['xx', 'Mar\u00a05'],
])('5 March in %s is %s', (localeName, label) => {
  expect(shortDay({ localeName } as Text, { month: 3, day: 5 })).toBe(label);
});

test.each([
  ['es', '25_de_mar', '25 de marzo de 2026'],
  ['th', 'วัน|ที่_25_เดือน_3', 'วัน|ที่_25 เดือน_3 ปี_2026'],
  ['ar', '\u206625_/_3\u2069', '\u206625_/_3_/_2026\u2069'],
  ['nl', '25-|3', '25_maart 2026'],
] as const)('lines of %s break no short date', (localeName, short, long) => {
  const [text, date] = [textInNode(localeName), { year: 2026, month: 3, day: 25 }];
  // Shows a no-break space as `_` and a word joiner as `|`; a plain space left in the result is a
  // place where the line may break.
  const visible = (words: string) => words.replaceAll('\u00a0', '_').replaceAll('\u2060', '|');
  expect([tightDay(text, date), longDate(text, date)].map(visible)).toEqual([short, long]);
});

test.each([
  ['en', 'Jul 7 – 11', 'Jul 28 – Aug 1'],
  ['de', '7. – 11. Juli', '28. Juli – 1. Aug.'],
  ['vi', '7 – 11/7', '28/7 – 1/8'],
  ['ja', '7月7日 – 11日', '7月28日 – 8月1日'],
] as const)('days of one month name it once in %s', (localeName, within, across) => {
  const text = textInNode(localeName);
  const days = (month: number, day: number, last: { month: number; day: number }) =>
    shortDays(text, { month, day }, last).replaceAll('\u00a0', ' ');
  expect(days(7, 7, { month: 7, day: 11 })).toBe(within);
  expect(days(7, 28, { month: 8, day: 1 })).toBe(across);
});

test.each([
  ['en', 'Mar 5, 2026'],
  ['vi', '5/3/2026'],
  ['hi', '5 मार्च 2026'],
  ['ru', '5 марта 2026'],
] as const)('a short date in %s is as people write it', (localeName, label) => {
  const date = shortDate(textInNode(localeName), { year: 2026, month: 3, day: 5 });
  expect(date.replaceAll('\u00a0', ' ')).toBe(label);
});

// Only the first of the month takes an ordinal, so a range reads "1er – 5 sept."; the tight form
// stays in bare digits.
test.each([
  ['fr', '1er sept.', '1er septembre 2026', '1er – 5 sept.', '28 août – 1er sept.', '1/9'],
  [
    'pt_BR',
    '1º de set.',
    '1º de setembro de 2026',
    '1º – 5 de set.',
    '28 de ago. – 1º de set.',
    '1/9',
  ],
] as const)('the first of a month in %s, and in pictures', (localeName, ...labels) => {
  const text = textInNode(localeName);
  const first = { year: 2026, month: 9, day: 1 };
  // The order must be that of the labels in each row, since the two lists are compared place by
  // place.
  const dates = [
    shortDay(text, first),
    longDate(text, first),
    shortDays(text, first, { month: 9, day: 5 }),
    shortDays(text, { month: 8, day: 28 }, first),
    tightDay(text, first),
  ];
  expect(dates.map((date) => date.replaceAll('\u00a0', ' '))).toEqual(labels);
});

test('Chinese numerals of dates', () => {
  expect(letterDay(textInNode('zh'), { month: 12, day: 31 })).toBe('十二月三十一日');
  // Zero has no numeral here and keeps its digit.
  expect([1, 10, 20, 21, 0].map(chineseDayOfMonth).join()).toBe('一日,十日,二十日,二十一日,0日');
});
