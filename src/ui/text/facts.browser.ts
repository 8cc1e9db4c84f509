/*
 * Lays out rows of facts in a box 120 px wide and checks which words come to share a line.
 */
import { expect, test } from 'vitest';
import { keepTogether } from '#l10n/line-breaks.ts';
import { layOutParagraph } from './paragraph.ts';

const style = { color: 0xff000000, size: 10, family: 'sans-serif' };

test.each([
  ['Year of the Horse · Eleventh Month, Day 24', ['Year of the Horse ·', 'Eleventh Month, Day 24']],
  [
    'Horse · Eleventh Month, the very last day',
    ['Horse ·', 'Eleventh Month, the very', 'last day'],
  ],
  ['Horse · Moon · Day 24', ['Horse · Moon · Day 24']],
])('in a picture "%s" parts between its facts first', (line, expected) => {
  const { pieces } = layOutParagraph({ text: keepTogether(line), style }, { width: 120 });
  // Non-breaking spaces become plain ones, so that the expected lines can be typed as they read.
  expect(pieces.map(({ text }) => text.replaceAll('\u00a0', ' '))).toEqual(expected);
});
