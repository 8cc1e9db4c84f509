import type { Size } from '#ui/layout/device-layout.ts';
import {
  type ColumnPages,
  cellHeight,
  cellsIn,
  heightOfCells,
  layOutColumns,
  margins,
} from './column-pages.ts';

const mostColumns = 4;
const widestPitch = 36;
const smallestSize = 11;

/** Letters that fill the box, with the columns spread over it. */
const filledPitch = (width: number, size: number): number => {
  const spread = Math.floor((width - 2 * margins.side - size) / (mostColumns - 1));
  return Math.max(cellHeight(size), Math.min(spread, widestPitch));
};

/**
 * Sets a passage on one page: in up to four equal columns where it is short, else as large as it
 * fits. What is too long for that goes over several pages.
 */
export function fitPassage(passage: string, room: Size): ColumnPages {
  const length = [...passage].length;
  const attempt = (size: number, isBalanced: boolean) => {
    const most = cellsIn(room.height, size);
    const cells = isBalanced ? Math.min(most, Math.ceil(length / mostColumns)) : most;
    const pitch = isBalanced ? widestPitch : filledPitch(room.width, size);
    const box = { width: room.width, height: heightOfCells(cells, size) };
    return layOutColumns(passage, box, { size, pitch }, { columns: mostColumns, cells });
  };
  let size = room.height > 350 ? 22 : 20;
  let fitted = attempt(size, true);
  if (fitted.pages.length > 1) fitted = attempt(size, false);
  while (fitted.pages.length > 1 && size > smallestSize) {
    size -= 0.5;
    fitted = attempt(size, false);
  }
  if (fitted.pages.length === 1) return fitted;
  // Below it stand the dots that tell which page is shown.
  const above = { width: room.width, height: room.height - dotsHeight };
  const type = { size, pitch: filledPitch(room.width, size) };
  return layOutColumns(passage, above, type, { columns: mostColumns });
}

const dotsHeight = 12;
