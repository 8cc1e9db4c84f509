/*
 * Draws columns that are already divided into pages as a row of leaves, scrolled from right to
 * left. Nothing shows until the letters are ready; then each leaf paints its own page in one
 * common size. The scroll position alone decides which dot is lit: the arrow keys only move the
 * scroller, and its scroll event brings the state up to date.
 */
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import { cssColor } from '#ui/color/color.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import type { Skin } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintColumn } from '#ui/text/vertical/paint-column.ts';
import { useColumnLetters } from '#ui/text/vertical/use-column-letters.ts';
import styles from './column-leaves.module.css';
import {
  type Column,
  type ColumnPages,
  cellHeight,
  heightOfCells,
  margins,
} from './column-pages.ts';

interface ColumnLeavesProps {
  readonly columns: ColumnPages;
  readonly words: string;
  readonly room: Size;
}

/** A passage on its page; one that is too long goes on to the left, as in every old book. */
export function ColumnLeaves({ columns, words, room }: ColumnLeavesProps) {
  const isReady = useColumnLetters(words);
  const scroller = useRef<HTMLDivElement>(null);
  // Counted from 0. In a right-to-left box scrollLeft falls below zero, hence the minus where it
  // is set: -288 in a room 144 wide gives 2.
  const [shown, setShown] = useState(0);
  const { pages, size } = columns;
  // The fullest column of all pages sets one height for every leaf, capped by the room: ten cells
  // at size 20 take 10 * 22 + 8 = 228.
  const tallest = Math.max(...pages.flat().map((column) => heightOfCells(cellsOf(column), size)));
  const leaf = { width: room.width, height: Math.min(room.height, tallest) };
  // Stands before the early return because hooks must run in the same order at each render.
  useLeafKeys(scroller, pages.length > 1);
  if (!isReady) return null;
  return (
    <>
      <div
        ref={scroller}
        className={styles.leaves}
        dir="rtl"
        onScroll={({ currentTarget: { scrollLeft } }) =>
          setShown(Math.round(-scrollLeft / room.width))
        }
      >
        {pages.map((page, place) => (
          <Leaf key={place} page={page} columns={columns} {...leaf} />
        ))}
      </div>
      {pages.length > 1 && (
        <div className={styles.dots} dir="rtl" data-testid={`thread-book-position-${shown}`}>
          {pages.map((_, place) => (
            <i key={place} data-shown={place === shown || undefined} />
          ))}
        </div>
      )}
    </>
  );
}

/**
 * Sums the advances instead of counting entries, so a cell counts for the rows it takes.
 */
const cellsOf = (column: Column): number => column.reduce((sum, { advance }) => sum + advance, 0);

interface LeafProps extends Size {
  readonly page: readonly Column[];
  readonly columns: ColumnPages;
}

function Leaf({ page, columns, width, height }: LeafProps) {
  const skin = useSkin();
  const paint = useMemo(
    () => (pen: Pen, size: Size) => paintLeaf(pen, size, page, columns, skin),
    [page, columns, skin],
  );
  return <Painted width={width} height={height} paint={paint} />;
}

/** Columns from the right, all in the middle of the leaf, with a fine line on both sides of each. */
function paintLeaf(
  pen: Pen,
  { width, height }: Size,
  page: readonly Column[],
  { pages, columnsPerPage, size, pitch }: ColumnPages,
  skin: Skin,
): void {
  const gap = pitch - size;
  // The last of several leaves begins where the others do.
  const count = pages.length > 1 ? columnsPerPage : page.length;
  // Four columns of size 20 and pitch 36 span 3 * 36 + 20 = 128; in a width of 144 the right edge
  // is then 136, which leaves 8 on both sides.
  const across = (count - 1) * pitch + size;
  const right = (width + across) / 2;
  pen.fillStyle = cssColor(skin.accentFaint);
  // One line more than there are columns, to close the last on its left. It counts this page's
  // columns, so the free part of a short last leaf stays unruled.
  for (let line = 0; line <= page.length; line++)
    pen.fillRect(
      right + gap / 2 - line * pitch - 0.25,
      margins.top,
      0.5,
      height - margins.top - margins.bottom,
    );
  const ink = cssColor(skin.ink);
  const colors = { none: ink, gold: ink, faint: cssColor(skin.inkSecondary) };
  page.forEach((cells, place) => {
    // The middle of the column: 126, then 90, with the numbers above.
    const x = right - place * pitch - size / 2;
    paintColumn(pen, cells, { x, top: margins.top, size, pitch: cellHeight(size), colors });
  });
}

/** The arrow keys turn leaves as well. */
function useLeafKeys(scroller: RefObject<HTMLElement | null>, isWanted: boolean): void {
  const { active } = useMotionSettings();
  useEffect(() => {
    if (!isWanted || !active) return;
    const turn = (event: KeyboardEvent) => {
      // Later pages lie to the left, so ArrowLeft goes on; other keys find no step and are
      // ignored.
      const step = { ArrowLeft: -1, ArrowRight: 1 }[ownKey(event)];
      const box = scroller.current;
      if (step && box) box.scrollBy({ left: step * box.clientWidth, behavior: 'smooth' });
    };
    addEventListener('keydown', turn);
    return () => removeEventListener('keydown', turn);
  }, [scroller, isWanted, active]);
}
