/*
 * Derives a hexagram's relatives by transforming its six lines and looking up the hexagram that
 * has the resulting lines.
 */
import {
  changedLines,
  hexagramForLines,
  hexagramLines,
  invertedLines,
  nuclearLines,
  reversedLines,
} from '#signs/tables/hexagram-lines.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';

export interface HexagramRelations {
  readonly reversed: HexagramEntry;
  readonly opposite: HexagramEntry;
  readonly nuclear: HexagramEntry;
  /** What becomes of it when one line changes, the bottom line first. */
  readonly oneLineChanges: readonly HexagramEntry[];
}

export function hexagramRelationsOf(number: number): HexagramRelations {
  const lines = hexagramLines(number);
  return {
    reversed: hexagramForLines(reversedLines(lines)),
    opposite: hexagramForLines(invertedLines(lines)),
    nuclear: hexagramForLines(nuclearLines(lines)),
    oneLineChanges: lines.map((_, place) => hexagramForLines(changedLines(lines, [place + 1]))),
  };
}
