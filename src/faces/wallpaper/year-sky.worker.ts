/*
 * Paints the requested rows in a worker and moves their buffer to the caller uncopied.
 */
import { expose, transfer } from 'comlink';
import { type YearSkyRows, yearSkyStripPixels } from './year-sky-rows.ts';

function paintRows(rows: YearSkyRows) {
  const pixels = yearSkyStripPixels(rows);
  return transfer(pixels, [pixels.buffer]);
}

export type YearSkyRowPainter = typeof paintRows;

expose(paintRows);
