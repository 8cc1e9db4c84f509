/*
 * Shows text set in vertical columns, both as a fixed set of samples and as a field with sliders
 * for rows and columns. A text is split into cells, the cells are broken into columns of so many
 * rows, and the first columns are painted from right to left in a picture. Nothing is painted
 * until the letters that the text needs are there. The speed table stands on the same page.
 */
import { useCallback, useState } from 'react';
import { Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { cssColor } from '#ui/color/color.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { Painted } from '#ui/icons/painted.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { breakColumns } from '#ui/text/vertical/break-columns.ts';
import { paintColumn, sidewaysLength } from '#ui/text/vertical/paint-column.ts';
import { useColumnLetters } from '#ui/text/vertical/use-column-letters.ts';
import { verticalCells } from '#ui/text/vertical/vertical-cells.ts';
import { ColumnSpeed } from './column-speed.tsx';

const size = 18;
const pitch = 20;
const columnWidth = 31;

/**
 * The first sample also fills the text field at the start. All of them serve as React keys below,
 * so no two may be equal.
 */
const samples = [
  '天地交，泰；后以財成天地之道，「輔相天地之宜」，以左右民。',
  '初九：拔茅茹，以其彙，征吉。□□12年，1984年，他说“OK”。——完',
  'The small departs, the great approaches. Good fortune. Success.',
  'Небо и земля соединяются. Đồng nhân với người. สวัสดีครับวันนี้อากาศดี السماء والأرض 하늘과 땅이',
];

interface ColumnsProps {
  readonly text: string;
  readonly rows: number;
  readonly count: number;
}

/** The first so many columns of a text. */
function Columns({ text, rows, count }: ColumnsProps) {
  const skin = useSkin();
  // Skin colours become CSS strings here, since a canvas pen can't read the skin itself.
  const ink = cssColor(skin.ink);
  const accent = cssColor(skin.accent);
  const areLettersThere = useColumnLetters(text);
  const paint = useCallback(
    (pen: Pen) => {
      // Words that lie sideways are measured at the font size of 18, while a cell is 20 high, so a
      // word's length and the cells it takes are different numbers.
      const cells = verticalCells(text, pitch, { measure: (word) => sidewaysLength(word, size) });
      breakColumns(cells, rows)
        .slice(0, count)
        .forEach((column, place) => {
          // Columns run from right to left. With a count of 8 the first has its right edge at 8 ×
          // 31 = 248 and the last at 31, so a text with fewer columns leaves the left side empty.
          const right = (count - place) * columnWidth;
          pen.strokeStyle = accent;
          pen.lineWidth = 0.5;
          // The half pixel moves the frame down, and the picture is one pixel larger than the
          // columns to hold it: with 12 rows the lower edge lies at 240.5 in a height of 241.
          pen.strokeRect(right - columnWidth, 0.5, columnWidth, rows * pitch);
          // Faint cells get the full ink here; only gold ones differ in colour.
          const colors = { none: ink, gold: accent, faint: ink };
          paintColumn(pen, column, { x: right - columnWidth / 2, top: 0, size, pitch, colors });
        });
    },
    [text, rows, count, ink, accent],
  );
  // This return must stay below the hooks, because React needs them called in the same order on
  // each render.
  if (!areLettersThere) return null;
  return <Painted paint={paint} width={count * columnWidth + 1} height={rows * pitch + 1} />;
}

function VerticalPage() {
  const [text, setText] = useState(samples[0]!);
  const [rows, setRows] = useState(12);
  const [count, setCount] = useState(8);
  return (
    <SettingsPage title="Columns">
      <Samples title="Any text in any number of rows and columns">
        <textarea
          aria-label="Text"
          rows={3}
          style={{ inlineSize: '100%' }}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <label>
          Rows{' '}
          <input
            type="range"
            min={1}
            max={30}
            value={rows}
            onChange={({ target }) => setRows(target.valueAsNumber)}
          />
        </label>
        <label>
          Columns{' '}
          <input
            type="range"
            min={1}
            max={20}
            value={count}
            onChange={({ target }) => setCount(target.valueAsNumber)}
          />
        </label>
        <div style={{ overflowX: 'auto', inlineSize: '100%' }}>
          <Columns text={text} rows={rows} count={count} />
        </div>
      </Samples>
      <Samples title="Marks, numbers and other scripts">
        {samples.map((sample) => (
          <Columns key={sample} text={sample} rows={14} count={9} />
        ))}
      </Samples>
      <Samples title="Speed">
        <ColumnSpeed />
      </Samples>
    </SettingsPage>
  );
}

export default {
  id: 'vertical',
  title: 'Columns',
  Component: VerticalPage,
} satisfies CataloguePage;
