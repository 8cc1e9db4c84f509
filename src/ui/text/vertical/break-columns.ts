import { graphemes } from '#base/graphemes.ts';
import type { VCell } from './vertical-cells.ts';

const tolerance = 1e-9;
const heightOf = (cells: readonly VCell[]): number =>
  cells.reduce((sum, { advance }) => sum + advance, 0);

/** A word longer than a whole column is broken wherever it has to be. */
function fitting(cell: VCell, capacity: number): readonly VCell[] {
  const count = Math.ceil(cell.advance / capacity - tolerance);
  if (cell.kind !== 'rotated' || count < 2) return [cell];
  const letters = graphemes(cell.text);
  const length = Math.ceil(letters.length / count);
  return Array.from({ length: count }, (_, place) => ({
    ...cell,
    text: letters.slice(place * length, (place + 1) * length).join(''),
    advance: cell.advance / count,
  })).filter(({ text }) => text !== '');
}

/**
 * Fills columns that are so many cells high. A closing mark never begins one: it hangs at the end of
 * the column before. An opening mark never ends one: it goes along with what it opens.
 */
export function breakColumns(
  cells: readonly VCell[],
  capacity: number,
): readonly (readonly VCell[])[] {
  const columns: VCell[][] = [];
  let column: VCell[] = [];
  let used = 0;
  for (const cell of cells.flatMap((each) => fitting(each, capacity))) {
    const isFull = used + cell.advance > capacity + tolerance;
    if (cell.kind === 'gap' && isFull) continue;
    if (isFull && cell.kind === 'close' && column.length > 0) {
      column.push({ ...cell, advance: 0, hanging: true });
      continue;
    }
    if (isFull && column.length > 0) {
      const last = column.findLastIndex(({ kind }) => kind !== 'open');
      const opened = last < 0 ? [] : column.splice(last + 1);
      columns.push(column);
      column = opened;
      used = heightOf(opened);
    }
    column.push(cell);
    used += cell.advance;
  }
  if (column.length > 0) columns.push(column);
  return columns;
}
