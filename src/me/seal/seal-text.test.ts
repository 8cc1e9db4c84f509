/*
 * Pins down how a seal is suggested from a name, which seals are valid, and what is left of input
 * that is too long.
 */
import { expect, test } from 'vitest';
import { isValidSealText, suggestSealText, withinCodePoints } from './seal-text.ts';

test.each([
  ['林月', '林'],
  ['maria luz', 'ML'],
  ['Ana 林', '林'],
  ['  ada  ', 'A'],
  ['김민준', '김'],
  ['   ', ''],
])('proposes a seal for the name "%s"', (name, seal) => {
  expect(suggestSealText(name)).toBe(seal);
});

test('a seal has one or two characters, however many units they take', () => {
  expect(['', '  ', '印', '𠀋印', '🌙', '一二三'].map(isValidSealText)).toEqual([
    false,
    false,
    true,
    true,
    true,
    false,
  ]);
});

// With a limit of two, plain typing that goes over is refused and the former text stays, while
// composed text is cut.
test.each([
  { before: '', text: '林月明', wasComposed: false, kept: '' },
  { before: '林', text: '林月明', wasComposed: false, kept: '林' },
  { before: 'lin', text: '林月明', wasComposed: true, kept: '林月' },
  { before: '林月明', text: '林月明天', wasComposed: false, kept: '林月' },
])('keeps "$kept" when "$before" becomes "$text"', ({ before, text, wasComposed, kept }) => {
  const written = { text, caret: text.length };
  expect(withinCodePoints({ before, written, wasComposed }, 2).text).toBe(kept);
});
