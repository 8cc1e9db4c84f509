/*
 * Checks that the pattern from `lettersIn` finds a text when even one letter lies in the ranges.
 */
import { expect, test } from 'vitest';
import { lettersIn } from './unicode-ranges.ts';

test.each([
  ['冬至', ['U+51AC, U+5165'], true],
  ['冬至', ['U+4E00-51AB, U+51AD-81F2', 'U+0-FF'], false],
  ['Term 冬', ['U+4E00-4E0B', 'U+41-5a'], true],
  ['𠮷', ['U+20BB0-20BBF'], true],
  ['冬', [], false],
])('%s has letters of %j: %s', (text, ranges, isFound) => {
  expect(lettersIn(ranges).test(text)).toBe(isFound);
});
