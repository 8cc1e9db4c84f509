/*
 * Checks how answers are split into paragraphs and headings, and how days are named in labels.
 */
import { expect, test } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { dayDividerLabel, daysBetween, sourceLabel } from './asked-days.ts';
import { paragraphsOf, splitHeading } from './paragraphs.ts';

test('an answer falls into its paragraphs, whatever stands between them', () => {
  // Lines holding only spaces also part paragraphs, while a single line break stays inside one.
  expect(paragraphsOf('  One \n \n\n\n\nTwo\nmore\n  \nThree')).toEqual([
    'One',
    'Two\nmore',
    'Three',
  ]);
  expect(paragraphsOf(' \n\n ')).toEqual([]);
});

test.each([
  ['Wait\nKeep what you know.\nAsk.', 'Wait', 'Keep what you know.\nAsk.'],
  ['wait\nKeep what you know.', undefined, 'wait\nKeep what you know.'],
  ['Wait', undefined, 'Wait'],
  ['Wait\n  ', undefined, 'Wait\n  '],
])('only a known first line with text below it is a heading: %j', (paragraph, heading, body) => {
  // The match heeds case, and blank space below doesn't count as text. Without a heading the
  // paragraph comes back untouched.
  expect(splitHeading(paragraph, ['Go', 'Wait'])).toEqual({ heading, body });
});

const answered = { year: 2026, month: 3, day: 9 };

test.each([
  [9, 'Your note'],
  [8, 'Your note from yesterday'],
  [7, 'Your note from 2 days ago'],
  [2, 'Your note from 7 days ago'],
  [1, 'Your note from First Month, Day 13'],
])('a note of March %i is named by its distance from the answer', (day, label) => {
  // Seven days back, March 2, is still counted in days; eight back, March 1, gets the lunar date.
  const written = { ...answered, day };
  const plain = sourceLabel(textInNode('en'), 'note', { written, answered });
  // Labels may hold special spaces, which are evened out before comparing.
  expect(plain.replaceAll(/\s/g, ' ')).toBe(label);
});

test('today and yesterday are said before the date', () => {
  const text = textInNode('zh');
  const label = (day: number) => {
    const date = { ...answered, day };
    return dayDividerLabel(text, date, daysBetween(date, answered)).replaceAll(/\s/g, ' ');
  };
  // Two days back, the date stands alone.
  expect([9, 8, 7].map(label)).toEqual(['今天 · 正月廿一', '昨天 · 正月二十', '正月十九']);
});
