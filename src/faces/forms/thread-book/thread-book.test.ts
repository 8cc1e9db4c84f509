/*
 * Checks which passage an hour gets, how a sign's image is read, how columns fill pages and which
 * letter size is chosen. No library is passed, so the expected words come from the bundled
 * passages.
 */
import { expect, test } from 'vitest';
import { layOutColumns } from './column-pages.ts';
import { fitPassage } from './fit-passage.ts';
import { passageOfHour, readImage } from './passage-of-hour.ts';

const lengths = (columns: readonly (readonly unknown[])[]) => columns.map(({ length }) => length);

test('the ordinance follows month and double-hour, and 子 has the image of a hexagram', () => {
  // Two terms make a month: floor(3 / 2) + 1 = 2.
  const eighth = passageOfHour({ hourBranch: 8, termIndex: 3 });
  expect([eighth.title['zh-Hans'], eighth.title['zh-Hant']]).toEqual([
    '礼记·月令 · 仲春之月 · 第 8 节',
    '禮記·月令 · 仲春之月 · 第 8 節',
  ]);
  expect(eighth.body['zh-Hans']).toBe('是月也，耕者少舍，乃修阖扇，寝庙毕备。毋作大事，以妨农事。');
  // Term 23 falls in month 12, whose sovereign hexagram is 19.
  const sovereign = passageOfHour({ hourBranch: 0, termIndex: 23 });
  expect([sovereign.title['zh-Hans'], sovereign.body['zh-Hant'].slice(0, 4)]).toEqual([
    '周易 · 临卦大象',
    '澤上有地',
  ]);
  const own = passageOfHour({ hourBranch: 0, termIndex: 23, hexagram: 3 });
  expect(own.body['zh-Hans']).toBe('云雷，屯；君子以经纶。');
});

test('the image of a sign is read in whichever form it comes', () => {
  expect(readImage('云')).toEqual({ 'zh-Hans': '云' });
  expect(readImage({ hant: '雲', text: '云' })).toEqual({ 'zh-Hant': '雲' });
  expect(readImage({ 'zh-Hant': 7, text: '云' })).toEqual({ 'zh-Hans': '云' });
  expect(readImage(['云'])).toEqual({});
});

test('columns fill pages from right to left, and an empty line leaves one free', () => {
  const type = { size: 22, pitch: 36 };
  const room = { width: 144, height: 32 };
  // The height holds floor((32 - 8) / 24) = 1 cell, the width floor((144 - 12 - 22) / 36) + 1 = 4
  // columns.
  const nine = layOutColumns('一二三四五六七八九', room, type);
  expect(lengths(nine.pages)).toEqual([4, 4, 1]);
  expect(layOutColumns('一二三', room, type, { columns: 2 }).pages.length).toBe(2);
  const lines = (text: string) => lengths(layOutColumns(text, room, type).pages[0]!);
  expect(lines('一\n\n二')).toEqual([1, 0, 1]);
  expect(lines('一\n')).toEqual([1]);
  expect(lines('')).toEqual([]);
});

test('a short passage stands in equal columns, a longer one in smaller letters', () => {
  const room = { width: 144, height: 350 };
  const short = fitPassage('五个字而已', room);
  // Five letters over four columns allow ceil(5 / 4) = 2 cells each, so three columns are enough.
  expect([short.size, lengths(short.pages[0]!)]).toEqual([20, [2, 2, 1]]);
  expect(fitPassage('五个字而已', { ...room, height: 351 }).size).toBe(22);
  const long = fitPassage('字'.repeat(80), room);
  expect([long.size < 20, long.size > 11, long.pages.length]).toEqual([true, true, 1]);
  // At size 11 a full-height page would hold 4 * 14 = 56 letters and two pages would do; the room
  // kept for the dots leaves 4 * 13 = 52, hence three.
  const longest = fitPassage('字'.repeat(110), { ...room, height: 200 });
  expect([longest.size, longest.pages.length]).toEqual([11, 3]);
});
