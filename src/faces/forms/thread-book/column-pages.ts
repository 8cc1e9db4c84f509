import { clamp } from '#base/numbers.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { breakColumns } from '#ui/text/vertical/break-columns.ts';
import { type VCell, verticalCells } from '#ui/text/vertical/vertical-cells.ts';

export type Column = readonly VCell[];

/** Pixels around the columns of a page. */
export const margins = { side: 6, top: 4, bottom: 4 };
const cellGap = 2;

export interface ColumnType {
  /** Of a letter, and with it the width of a column. */
  readonly size: number;
  /** From one column to the next. */
  readonly pitch: number;
}

export interface ColumnPages extends ColumnType {
  readonly pages: readonly (readonly Column[])[];
  readonly columnsPerPage: number;
  readonly cellsPerColumn: number;
}

interface ColumnLimits {
  readonly columns?: number;
  readonly cells?: number;
}

export const cellHeight = (size: number): number => size + cellGap;

export const heightOfCells = (count: number, size: number): number =>
  count * cellHeight(size) + margins.top + margins.bottom;

/** As many cells as a column of that height has room for, and never none. */
export const cellsIn = (height: number, size: number): number =>
  Math.max(1, Math.floor((height - margins.top - margins.bottom) / cellHeight(size)));

/** Sets a text in columns from right to left; an empty line leaves a column free. */
export function layOutColumns(
  text: string,
  room: Size,
  { size, pitch }: ColumnType,
  { columns: columnLimit = Infinity, cells: cellLimit = Infinity }: ColumnLimits = {},
): ColumnPages {
  const cellsPerColumn = Math.min(cellsIn(room.height, size), cellLimit);
  const more = Math.floor((room.width - 2 * margins.side - size) / pitch);
  const columnsPerPage = clamp(more + 1, 1, columnLimit);
  const paragraphs = text.split('\n');
  const columns = paragraphs.flatMap((paragraph, place): readonly Column[] => {
    if (paragraph !== '')
      return breakColumns(verticalCells(paragraph, cellHeight(size)), cellsPerColumn);
    return place > 0 && place < paragraphs.length - 1 ? [[]] : [];
  });
  const pageCount = Math.max(1, Math.ceil(columns.length / columnsPerPage));
  const pages = Array.from({ length: pageCount }, (_, page) =>
    columns.slice(page * columnsPerPage, (page + 1) * columnsPerPage),
  );
  return { pages, columnsPerPage, cellsPerColumn, size, pitch };
}
