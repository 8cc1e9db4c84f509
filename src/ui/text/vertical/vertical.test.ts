/*
 * Writes cells out as short strings, so that whole texts can be held against what `verticalCells`
 * and `breakColumns` make of them. Angle brackets mark words on their side, and a tilde marks a
 * hanging sign. Gaps come out empty, so the tables say nothing of spacing; separate tests add up
 * the advances for that.
 */
import { expect, test } from 'vitest';
import { breakColumns } from './break-columns.ts';
import { type VCell, verticalCells } from './vertical-cells.ts';

const shown = ({ text, kind, hanging }: VCell): string => {
  if (hanging) return `${text}~`;
  if (kind === 'gap') return '';
  // Within a run, words before the last carry a trailing space, which is trimmed here.
  return kind === 'rotated' ? `<${text.trim()}>` : text;
};
const cellsOf = (text: string): string =>
  verticalCells(text, 20)
    .map((cell) => (cell.kind === 'tcy' ? `(${cell.text})` : shown(cell)))
    .filter(Boolean)
    .join(' ');

test.each([
  ['有12爻', '有 (12) 爻'],
  ['有123爻', '有 <123> 爻'],
  ['□。', '□ 。'],
  ['heaven, earth 1984', '<heaven,> <earth> <1984>'],
  ['he’s a U.S. man 3 d', '<he’s> <a> <U.S.> <man> (3) <d>'],
  ['他说“OK”。', '他 说 <“OK”> 。'],
  ['Đồng nhân', '<Đồng> <nhân>'],
  ['Небо и земля.', '<Небо> <и> <земля.>'],
  ['धरती पर', '<धरती> <पर>'],
  ['สวัสดีครับ', '<สวัสดี> <ครับ>'],
])('%s stands in columns as %s', (text, cells) => {
  expect(cellsOf(text)).toBe(cells);
});

test('Korean words keep a space between them', () => {
  expect(verticalCells('땅 위', 20).map(({ advance }) => advance)).toEqual([1, 0.5, 1]);
});

test('words on their side fill whole cells together', () => {
  for (const text of ['a', 'The small departs, the great approaches.', '1984']) {
    const height = verticalCells(text, 20).reduce((sum, { advance }) => sum + advance, 0);
    // By the default measure of 0.55 cells a letter, `1984` is 2.2 cells high and gets a gap of
    // 0.4 on either side, 3 in all.
    expect(height).toBeCloseTo(Math.max(1, Math.round(height)));
  }
});

test.each([
  ['天地交泰', 4, '天地交泰'],
  ['天地交泰。」後', 4, '天地交泰。~」~|後'],
  ['天地交「泰', 4, '天地交|「泰'],
  ['天地「『泰後', 4, '天地|「『泰後'],
  ['天地交「', 4, '天地交「'],
  ['The small departs', 8, '<The><small>|<departs>'],
  ['Donaudampfschiff', 5, '<Donaudam>|<pfschiff>'],
])('%s breaks into columns of %i as %s', (text, rows, columns) => {
  // With 8 rows, `The small ` takes 5.5 cells; `departs` would bring it to 9.35 and so starts a
  // new column.
  const broken = breakColumns(verticalCells(text, 20), rows);
  expect(broken.map((column) => column.map(shown).join('')).join('|')).toBe(columns);
});
