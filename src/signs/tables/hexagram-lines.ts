import { ArgumentError } from '#base/argument-error.ts';
import { type HexagramEntry, hexagramByNumber, hexagrams } from './hexagrams.ts';
import { trigramByName, trigramByNumber } from './trigrams.ts';

/** The bottom line first; true is a solid (yang) line. Positions count from 1, the bottom line. */
export type Lines = readonly boolean[];

function linesOf(hexagram: HexagramEntry): boolean[] {
  return [
    ...trigramByName(hexagram.lowerTrigram).lines,
    ...trigramByName(hexagram.upperTrigram).lines,
  ];
}

export function hexagramLines(n: number): boolean[] {
  return linesOf(hexagramByNumber(n));
}

export function linesOfTrigrams(upperNumber: number, lowerNumber: number): boolean[] {
  return [...trigramByNumber(lowerNumber).lines, ...trigramByNumber(upperNumber).lines];
}

/** One character a line, "1" for solid: 屯 is "100010". */
export function hexagramKey(lines: Lines): string {
  return lines.map((line) => (line ? '1' : '0')).join('');
}

const hexagramsByKey = new Map(
  hexagrams.map((hexagram) => [hexagramKey(linesOf(hexagram)), hexagram]),
);

export function hexagramForLines(lines: Lines): HexagramEntry {
  const key = hexagramKey(lines);
  const hexagram = hexagramsByKey.get(key);
  if (!hexagram) throw new ArgumentError(`无效卦画: ${key}`);
  return hexagram;
}

/** Turns over the line at every position; a position listed twice is turned back. */
export function changedLines(lines: Lines, positions: readonly number[]): boolean[] {
  const changed = [...lines];
  for (const position of positions) {
    if (position >= 1 && position <= changed.length) changed[position - 1] = !changed[position - 1];
  }
  return changed;
}

/** The hexagram inside: lines 2 to 4 below lines 3 to 5. */
export function nuclearLines(lines: Lines): boolean[] {
  return [...lines.slice(1, 4), ...lines.slice(2, 5)];
}

/** Every line turned into its opposite. */
export function invertedLines(lines: Lines): boolean[] {
  return lines.map((line) => !line);
}

/** The hexagram seen from the other side of the table. */
export function reversedLines(lines: Lines): boolean[] {
  return lines.toReversed();
}
