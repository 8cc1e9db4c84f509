/** A text measured on one line. */
export interface StampRow {
  readonly width: number;
  readonly height: number;
}

export interface StackedRows {
  /** The same for all: a line in smaller letters than its neighbours looks like a mistake. */
  readonly scale: number;
  /** Of each row's middle, from that of the stamp. */
  readonly heights: readonly number[];
}

/** Letters fill about this share of their line's height. */
const inkShare = 0.75;

/** Stacks rows in a circle, as large as the narrowest place allows. */
export function stackInCircle(rows: readonly StampRow[], radius: number): StackedRows {
  const total = rows.reduce((sum, { height }) => sum + height, 0);
  let top = -total / 2;
  const heights = rows.map(({ height }) => {
    top += height;
    return top - height / 2;
  });
  // A row fits when its outer corners do, and they come nearer to the middle as the stack shrinks.
  const corners = rows.map(({ width, height }, place) =>
    Math.hypot(width / 2, Math.abs(heights[place]!) + (height * inkShare) / 2),
  );
  const scale = Math.min(1, radius / Math.max(...corners));
  return { scale, heights: heights.map((height) => height * scale) };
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
