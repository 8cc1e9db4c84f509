/*
 * Checks where rows of facts break when laid out for painters, and in which order they stand on
 * the page. The first tests pass words through `keepTogether` and `layOutParagraph` and compare
 * the pieces that come back. The last one renders `Facts` with React and reads the places of its
 * elements.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { joinTexts } from '#l10n/join-texts.ts';
import { keepTogether } from '#l10n/line-breaks.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { Facts } from './facts.tsx';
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
  expect(pieces.map(({ text }) => text.replaceAll('\u00a0', ' '))).toEqual(expected);
});

test('a fact parts where it would lose its end otherwise', () => {
  const text = keepTogether('Horse · Eleventh Month, the very last day');
  // Kept whole, these facts take three lines, as in the table above. That is more than `maxLines`,
  // so `measured` sets them inline and the words fit into two.
  const { pieces, isCut } = layOutParagraph({ text, style }, { width: 120, maxLines: 2 });
  expect(isCut).toBe(false);
  expect(pieces.map(({ text: line }) => line.replaceAll('\u00a0', ' '))).toEqual([
    'Horse · Eleventh Month,',
    'the very last day',
  ]);
});

test('a date stays whole after a fact, though its numbers have a face of their own', () => {
  const numerals = { ...style, family: 'serif' };
  const spans = [
    { text: keepTogether('Jingzhe · Insects awaken on\u00a0'), style },
    { text: '5', style: numerals, before: 1, after: 1 },
    { text: '\u00a0March', style },
  ];
  // Widths from 60 to 190 px move the break through the words. The fact before the 5 goes on in
  // the next span, so `factsIn` gives it no box, after which a line could end.
  for (let width = 60; width < 200; width += 10) {
    const { pieces } = layOutParagraph(spans, { width });
    const lastLine = pieces.filter(({ line }) => line === pieces.at(-1)!.line);
    const words = lastLine.map(({ text }) => text.trim()).join(' ');
    expect(words).toMatch(/on 5 March$/);
  }
});

test.each(['normal', 'plaintext'] as const)('Arabic facts run from the right: %s', async (bidi) => {
  const text = await loadText('ar');
  const line = document.body.appendChild(document.createElement('p'));
  line.dir = 'rtl';
  line.style.unicodeBidi = bidi;
  const root = createRoot(line);
  onTestFinished(() => root.unmount());
  root.render(
    <TextProvider text={text}>
      <Facts>{joinTexts(text, ['1906', '1966', '2026'])}</Facts>
    </TextProvider>,
  );
  // React may draw after `render` has returned, so the facts are awaited before they are measured.
  await vi.waitFor(() => expect(line.children).toHaveLength(3));
  const places = [...line.children].map((fact) => fact.getBoundingClientRect().left);
  // From the right, the first fact has the largest left edge. `toSorted` copies, which keeps the
  // measured order for comparing.
  expect(places).toEqual(places.toSorted((a, b) => b - a));
});
