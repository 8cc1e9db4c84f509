/*
 * Replays recorded letter boxes through `lineStarts` and checks that cutting the text at the
 * starts it finds gives the recorded lines back.
 */
import { expect, test } from 'vitest';
import { type Box, lineStarts } from './line-starts.ts';

/** Lines of 20 px as WebKit tells of them: for each letter the lines in which it has a box. */
const recordings = [
  {
    lines: ['The road is open, ', 'so take a few ', 'more steps'],
    boxes: '0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 01 1 1 1 1 1 1 1 1 1 1 1 1 1 12 2 2 2 2 2 2 2 2 2',
  },
  {
    lines: ['路已经通了，', '不妨再多走几', '步看看前面'],
    boxes: '0 0 0 0 0 0 01 1 1 1 1 1 12 2 2 2 2',
  },
];

test.each(recordings)('a line begins with its first word in WebKit: $lines.0', (recording) => {
  const boxes = recording.boxes
    .split(' ')
    .map((lines) => [...lines].map((line) => ({ top: 20 * +line, bottom: 20 * +line + 20 })));
  const wholeLines: Box[] = recording.lines.map((_, line) => ({
    top: 20 * line,
    bottom: 20 * line + 20,
  }));
  const text = recording.lines.join('');

  // The whole text is asked for first and gives one box per line. Single letters follow: the
  // seventh Chinese one, `01`, has middles 10 and 30, and the last of them, beyond the boundary of
  // 20, puts it on line two.
  const starts = lineStarts(text.length, (start, end) =>
    end - start === text.length ? wholeLines : boxes.slice(start, end).flat(),
  );

  const found = starts.map(({ start }, line) => text.slice(start, starts[line + 1]?.start));
  expect(found).toEqual(recording.lines);
});
