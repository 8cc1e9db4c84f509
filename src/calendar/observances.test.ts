/*
 * Checks what observancesOn finds for single days, written as one line of text in the order in
 * which it returns them.
 */
import { expect, it } from 'vitest';
import { observancesOn } from './observances.ts';

// The empty row is the fifth day of a leap fifth month, which has no dragon-boat festival.
it.each([
  ['2024-02-10', 'CN:shujiu-6 6/9, CN:spring-festival'],
  ['2024-02-09', 'CN:new-years-eve, CN:shujiu-6 5/9'],
  ['2025-01-28', 'CN:new-years-eve, CN:shujiu-5 3/9'],
  ['2009-06-27', ''],
  ['2024-01-01', 'CN:shujiu-2 2/9, JP:ichiryu-manbai, JP:tensha'],
  ['2024-02-03', 'CN:little-new-year-south, CN:shujiu-5 8/9, JP:setsubun'],
  ['2024-03-20', 'JP:higan-spring 4/7'],
  ['2024-03-25', 'CN:she-spring, JP:shanichi-spring'],
  ['2024-04-04', 'CN:qingming'],
  ['2024-05-01', 'JP:hachijuhachiya'],
  ['2024-07-25', 'CN:sanfu-middle 1/20'],
  ['2024-08-31', 'JP:nihyakutoka'],
])('%s is %s', (date, expected) => {
  const [year, month, day] = date.split('-').map(Number) as [number, number, number];
  // One day of several shows its place, so 6/9 is the sixth of nine.
  const found = observancesOn(year, month, day).map(({ region, id, dayIndex, length }) =>
    length > 1 ? `${region}:${id} ${dayIndex}/${length}` : `${region}:${id}`,
  );
  expect(found.join(', ')).toBe(expected);
});
