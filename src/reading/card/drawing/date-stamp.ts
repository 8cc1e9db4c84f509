/** A text measured on one line. */
export interface StampRow {
  readonly width: number;
  readonly height: number;
}

export interface PlacedRow {
  /** Of its middle, from that of the stamp. */
  readonly y: number;
  readonly scale: number;
}

/** Letters fill about this share of their line's height. */
const inkShare = 0.75;

/** Stacks rows in a circle; each shrinks to the width that the circle has at its height. */
export function placeInCircle(rows: readonly StampRow[], radius: number): readonly PlacedRow[] {
  const total = rows.reduce((sum, { height }) => sum + height, 0);
  const common = Math.min(1, (2 * radius) / total);
  let top = (-total * common) / 2;
  return rows.map(({ width, height }) => {
    const y = top + (height * common) / 2;
    top += height * common;
    const edge = Math.abs(y) + (height * common * inkShare) / 2;
    const room = 2 * Math.sqrt(Math.max(0, radius ** 2 - edge ** 2));
    return { y, scale: Math.min(common, room / Math.max(1, width)) };
  });
}

let words: Intl.Segmenter | undefined;

/** Where no blanks part them, the words of Chinese and Japanese are found by a dictionary. */
function wordsOf(text: string): readonly string[] {
  const parted = text.split(/(?<=[\s-])/);
  if (parted.length > 1 || !/\p{Script=Han}/u.test(text)) return parted;
  words ??= new Intl.Segmenter(undefined, { granularity: 'word' });
  return Array.from(words.segment(text), ({ segment }) => segment);
}

/** A text on one line, and in each of the ways to break it into two between words. */
export function waysToBreak(text: string): readonly (readonly string[])[] {
  const parts = wordsOf(text);
  const broken = parts.slice(1).map((_, place) => {
    const lines = [parts.slice(0, place + 1), parts.slice(place + 1)];
    return lines.map((line) => line.join('').trim());
  });
  return [[text], ...broken];
}
