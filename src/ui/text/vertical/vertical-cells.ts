export type VKind = 'glyph' | 'close' | 'open' | 'gap' | 'mark' | 'tcy' | 'rotated' | 'lacuna';
export type VAccent = 'none' | 'gold';

/** One step down a column: a character, a mark, or a word that lies on its side. */
export interface VCell {
  readonly text: string;
  readonly kind: VKind;
  /** Its height in cells. */
  readonly advance: number;
  readonly accent: VAccent;
  /** A mark that stands in the corner of the last character, since its column is full. */
  readonly hanging: boolean;
}

interface CellOptions {
  readonly accent?: VAccent;
  /** The width of a word in pixels, as it will be set on its side. */
  readonly measure?: ((word: string) => number) | undefined;
}

const closing = new Set('，。、；：？！」』》〉）】〕…・”’');
const opening = new Set('「『《〈（【〔“‘');
const lacuna = '□';

/** Whatever is written in squares stands upright; all other letters run on their side. */
const squares =
  '\\u1100-\\u11FF\\u25A1\\u2E80-\\uA4CF\\uA960-\\uA97F\\uAC00-\\uD7FF\\uF900-\\uFAFF' +
  '\\uFE10-\\uFE1F\\uFE30-\\uFE6F\\uFF00-\\uFFEF\\u{1F000}-\\u{3FFFF}';
const letter = `(?![${squares}])[\\p{L}\\p{M}\\p{N}]`;
const joined = `(?![${squares}])[\\p{L}\\p{M}\\p{N}\\p{P}\\u200C\\u200D]`;
const hangul = '[\\uAC00-\\uD7FF]';

const pieces = new RegExp(
  `(?<word>["'“‘(\\[¿¡«„]*(?:${letter})(?:${joined})*)` +
    `|(?<gap>(?<=${hangul})\\s+(?=${hangul}))|\\s+|(?<sign>.\\p{M}*)`,
  'gsu',
);

/** Thai and its neighbours write a whole clause without a space. */
const unspaced = /[\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]/u;
let segmenter: Intl.Segmenter | undefined;

function wordsIn(piece: string): readonly string[] {
  if (!unspaced.test(piece)) return [piece];
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'word' });
  return Array.from(segmenter.segment(piece), ({ segment }) => segment);
}

const kindOf = (sign: string): VKind => {
  if (sign === lacuna) return 'lacuna';
  if (closing.has(sign)) return 'close';
  return opening.has(sign) ? 'open' : 'glyph';
};

/** Words on their side fill whole cells together, so that what follows stands in line again. */
function sideways(
  words: readonly string[],
  pitch: number,
  { accent = 'none', measure }: CellOptions,
): readonly VCell[] {
  const widthOf = measure ?? ((word: string) => word.length * pitch * 0.55);
  const cell = { accent, hanging: false };
  const cells = words.map(
    (text): VCell => ({ ...cell, text, kind: 'rotated', advance: widthOf(text) / pitch }),
  );
  const height = cells.reduce((sum, { advance }) => sum + advance, 0);
  const gap = (Math.max(1, Math.ceil(height - 1e-9)) - height) / 2;
  const space: VCell = { ...cell, text: '', kind: 'gap', advance: gap };
  return gap > 0 ? [space, ...cells, space] : cells;
}

/** Cuts a text into cells that are `pitch` pixels high. */
export function verticalCells(
  text: string,
  pitch: number,
  options: CellOptions = {},
): readonly VCell[] {
  const cells: VCell[] = [];
  const { accent = 'none' } = options;
  const add = (sign: string, kind: VKind, advance = 1) =>
    cells.push({ text: sign, kind, advance, accent, hanging: false });
  let words: string[] = [];
  const endWords = () => {
    if (words.length > 0) cells.push(...sideways(words, pitch, options));
    words = [];
  };
  for (const { 0: piece, groups } of text.matchAll(pieces)) {
    const { word, gap, sign } = groups!;
    if (word !== undefined && !/^\d{1,2}$/.test(word)) {
      if (words.length > 0) words.push(`${words.pop()} `);
      words.push(...wordsIn(word));
    } else if (sign !== undefined || word !== undefined || gap !== undefined) {
      endWords();
      if (gap !== undefined) add('', 'gap', 0.5);
      else add(piece, word === undefined ? kindOf(piece) : 'tcy');
    }
  }
  endWords();
  return cells;
}
