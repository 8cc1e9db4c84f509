/*
 * Checks the arithmetic of the shelf without drawing it: row plans, the stacking of months, the
 * way keys lead from slip to slip, and which neighbours give way. Most tests share one shelf of
 * two months in rows of four, so a change to its signs or sizes shifts the expected numbers in
 * several of them.
 */
import { expect, test } from 'vitest';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { groupSignsByLunarMonth } from '#days/month-groups.ts';
import { castOn } from '#store/stores.fixture.ts';
import { neighbourOffsets } from './neighbour-offsets.ts';
import { itemsBetween, placeSlips, planRows, type ShelfForm } from './shelf-places.ts';
import { slipAfterKey } from './slip-steps.ts';

test.each<[ShelfForm, number, { perRow: number; width: number; height: number }]>([
  ['phone', 338, { perRow: 4, width: 74, height: 188 }],
  ['phone', 308, { perRow: 4, width: 66.5, height: 188 }],
  ['wide', 1000, { perRow: 9, width: 98.67, height: 241 }],
  ['besideDetail', 340, { perRow: 3, width: 104, height: 254 }],
  ['besideDetail', 290, { perRow: 3, width: 87.33, height: 213 }],
  ['besideDetail', 640, { perRow: 5, width: 104, height: 254 }],
])('slips on a shelf that is %s and %i wide', (form, width, { perRow, ...slip }) => {
  // For the wide shelf of 1000: ceil(1014 / 114) = 9 slips, each (1000 - 8 * 14) / 9 = 98.67 wide
  // and 98.67 * 188 / 77, rounded to 241, high.
  const rows = planRows(form, width);
  expect(rows.perRow).toBe(perRow);
  expect(rows.slip.width).toBeCloseTo(slip.width, 2);
  expect(rows.slip.height).toBe(slip.height);
});

// Six signs of the first month, and ten of the twelfth before it.
const signs = Array.from({ length: 16 }, (_, day) => castOn(19 + day));
const groups = groupSignsByLunarMonth(signs, lunarDateFromGregorian(2025, 2, 4));
/**
 * Rows hold slips 0 to 3 and 4 to 5, then 6 to 9, 10 to 13 and 14 to 15, since each month begins a
 * new row.
 */
const places = placeSlips(groups, { perRow: 4, slip: { width: 74, height: 188 } }, () => 16);
const slips = places.items.filter((item) => item.kind === 'slip');
const idOf = (place: number) => slips[place]!.sign.id;

test('months follow one another without a gap, and only what is in view is asked for', () => {
  const tops = places.items.filter(({ kind }) => kind === 'caption').map(({ top }) => top);
  const rowStep = 188 + 18;
  expect(tops).toEqual([0, 16 + 10 + rowStep + 188 + 28]);
  expect(places.height).toBe(tops[1]! + 16 + 10 + 2 * rowStep + 188);
  // The first row ends at 26 + 188 = 214 and the second begins at 26 + 206 = 232, so this span
  // touches only the second.
  const inView = itemsBetween(places, 215, 235);
  expect(inView.map((item) => (item.kind === 'slip' ? item.index : item.kind))).toEqual([4, 5]);
});

// Down from slip 3 finds no fourth column in the short row and takes its last slip, 5. Down from 5
// crosses into the next month and keeps the second column, which is 7.
test.each([
  ['ArrowRight', 0, 1],
  ['ArrowLeft', 0, undefined],
  ['ArrowDown', 1, 5],
  ['ArrowDown', 3, 5],
  ['ArrowDown', 5, 7],
  ['ArrowUp', 10, 6],
  ['End', 0, 15],
  ['Enter', 0, undefined],
])('%s leads from slip %i to slip %s', (key, from, to) => {
  const next = slipAfterKey(slips, idOf(from), key, false);
  expect(next && slips.indexOf(next)).toBe(to);
});

test('where people read from the right, the arrows do as they show', () => {
  expect(slipAfterKey(slips, idOf(0), 'ArrowLeft', true)).toBe(slips[1]);
});

test('only the neighbours in its row give way to an opened slip', () => {
  // The later group has ten signs, so place 3 ends a row and gets no neighbour from the next one.
  const { signs } = groups[1]!;
  const offsets = (place: number) =>
    [...neighbourOffsets(signs, signs[place]!.id, 4)].map(([id, side]) => [
      signs.findIndex((sign) => sign.id === id),
      side,
    ]);
  expect(offsets(0)).toEqual([[1, 1]]);
  expect(offsets(3)).toEqual([[2, -1]]);
  expect(offsets(5)).toEqual([
    [4, -1],
    [6, 1],
  ]);
  expect(neighbourOffsets(signs, 'elsewhere', 4).size).toBe(0);
});
