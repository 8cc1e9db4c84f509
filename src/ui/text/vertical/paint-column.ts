import { RecentMap } from '#base/recent-map.ts';
import { fontsArrived } from '../app-fonts.ts';
import { cjkSerifFallback } from '../font-fallback.ts';
import { isRightToLeftText } from '../text-direction.ts';
import type { Pen } from '../text-layout.ts';
import { familyList, plainFamilies } from '../text-style.ts';
import type { VAccent, VCell } from './vertical-cells.ts';

/** The app's own faces that columns are written in. */
export const columnFaces = [
  'Tessavel Classics Vert',
  'LXGW WenKai',
  'Tessavel Classics Ext',
  'Inter',
];

/** The marks of columns come first, since their face has nothing else. */
const upright = familyList(['Tessavel Classics Vert', ...cjkSerifFallback]);
const uprightFont = (size: number): string => `${size}px ${upright}`;
/** Words and numbers between Chinese characters are set a little smaller. */
const latinFont = (size: number): string => `${size}px "Inter", ${plainFamilies.all}, sans-serif`;
const sidewaysShare = 0.86;

/** How far below the middle of a line its letters stand, as a share of their size. */
const uprightDrop = 0.38;
const latinDrop = 0.36;

let measuring: OffscreenCanvasRenderingContext2D | undefined;
/** By word, at a size of one pixel. */
const widths = new RecentMap<string, number>(8000);
fontsArrived.listen(() => widths.clear());

/** How long a word is that lies on its side in a text of the given size. */
export function sidewaysLength(word: string, size: number): number {
  const unit = widths.get(word, () => {
    measuring ??= new OffscreenCanvas(1, 1).getContext('2d')!;
    measuring.font = latinFont(100);
    return measuring.measureText(word).width / 100;
  });
  return unit * size * sidewaysShare;
}

export interface ColumnPlace {
  /** Of the column's middle. */
  readonly x: number;
  readonly top: number;
  readonly size: number;
  /** The height of a cell. */
  readonly pitch: number;
  readonly colors: Readonly<Record<VAccent | 'faint', string>>;
  /** Of the small word that says what the column is. */
  readonly markSize?: number;
}

/** Words that follow each other are written at once, from the top down. */
function paintSideways(pen: Pen, words: string, x: number, top: number, size: number): void {
  // Letters that run from right to left begin at the top as well when they are turned this way.
  const isTurned = isRightToLeftText(words);
  pen.save();
  pen.translate(x, top);
  pen.rotate(isTurned ? -Math.PI / 2 : Math.PI / 2);
  pen.textAlign = isTurned ? 'right' : 'left';
  pen.fillText(words, 0, latinDrop * size);
  pen.restore();
}

/** The words from a place on, up to whatever else comes. */
function wordsFrom(cells: readonly VCell[], place: number): string {
  const end = cells.findIndex(({ kind }, index) => index > place && kind !== 'rotated');
  const words = cells.slice(place, end < 0 ? undefined : end);
  return words.map(({ text }) => text).join('');
}

function paintLacuna(pen: Pen, x: number, middle: number, size: number, color: string): void {
  const side = 0.86 * size;
  const line = Math.max(0.8, side / 18);
  const half = (0.92 * side - line) / 2;
  pen.strokeStyle = color;
  pen.lineWidth = line;
  pen.strokeRect(x - half, middle - half, 2 * half, 2 * half);
}

/** Writes cells from top to bottom. */
export function paintColumn(pen: Pen, cells: readonly VCell[], place: ColumnPlace): void {
  const { x, top, size, pitch, colors, markSize = 0.55 * size } = place;
  let y = top;
  let font = '';
  const setFont = (wanted: string) => {
    if (wanted !== font) pen.font = wanted;
    font = wanted;
  };
  pen.textAlign = 'center';
  pen.textBaseline = 'alphabetic';
  cells.forEach((cell, index) => {
    const { text, kind, advance, accent, hanging } = cell;
    const middle = y + (advance * pitch) / 2;
    pen.fillStyle = colors[kind === 'mark' ? 'faint' : accent];
    if (hanging) {
      const afterLacuna = cells[index - 1]?.kind === 'lacuna';
      setFont(uprightFont(0.62 * size));
      // Pages may end with their columns, and some marks reach below the line.
      const drop = Math.min(0.08 * pitch, -pen.measureText(text).actualBoundingBoxDescent);
      pen.fillText(text, x + (afterLacuna ? 0.5 : 0.42) * size, y + drop);
    } else if (kind === 'rotated') {
      if (cells[index - 1]?.kind !== 'rotated') {
        setFont(latinFont(sidewaysShare * size));
        paintSideways(pen, wordsFrom(cells, index), x, y, sidewaysShare * size);
      }
    } else if (kind === 'tcy') {
      const digits = (text.length === 1 ? 0.9 : 0.78) * size;
      setFont(latinFont(digits));
      pen.fillText(text, x, middle + latinDrop * digits);
    } else if (kind === 'lacuna') {
      paintLacuna(pen, x, middle, size, colors.faint);
    } else if (kind !== 'gap') {
      const own = kind === 'mark' ? markSize : size;
      setFont(uprightFont(own));
      pen.fillText(text, x, middle + uprightDrop * own);
    }
    y += advance * pitch;
  });
}
