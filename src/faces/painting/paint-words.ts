import { clamp } from '#base/numbers.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { type Color, cssColor } from '#ui/color/color.ts';
import { fontsArrived } from '#ui/text/app-fonts.ts';
import { fontFallbackFor } from '#ui/text/font-fallback.ts';
import {
  layOutParagraph,
  type Paragraph,
  type ParagraphBox,
  paintParagraph,
  type TextSpan,
} from '#ui/text/paragraph.ts';
import {
  arabicStyleForDirection,
  canvasFontOf,
  kaitiTextStyle,
  serifNumeralStyle,
  type TextStyle,
} from '#ui/text/styles.ts';
import { textDirectionOf } from '#ui/text/text-direction.ts';
import { type Pen, type TextLayout, TextLayoutCache } from '#ui/text/text-layout.ts';

const layouts = new TextLayoutCache(3000);
fontsArrived.listen(() => layouts.clear());

/** Letters are measured once for all skins: their colour comes with the pen. */
function measured(words: string, { color: _, ...letters }: TextStyle): TextLayout {
  return layouts.layout(words, letters);
}

/** For the small captions. */
export function sansTextStyle(
  text: Text,
  color: Color,
  size: number,
  letterSpacing = 0,
): TextStyle {
  const language = languageOfText(text);
  const family = readsHan(language) ? 'PingFang SC' : 'Inter';
  return { color, size, letterSpacing, family, fallback: fontFallbackFor(language) };
}

/** Simplified Chinese is never shrunk: all texts were laid out in it. */
export const widthLimit = (text: Text, width: number): number =>
  languageOfText(text) === 'zhHans' ? Number.POSITIVE_INFINITY : Math.max(1, width);

interface WordsPlace {
  readonly x: number;
  /** The middle of the letters as the eye sees it. */
  readonly y: number;
  /** The point of the text that stands at x: 0 for its left end, 1 for its right one. */
  readonly anchor?: number;
  /** Longer texts shrink. */
  readonly maxWidth?: number;
}

/** Letters that join, or carry marks, fall apart when they are spaced. */
const isUnspaced = (words: string): boolean =>
  /[\p{Script=Arabic}\p{Script=Devanagari}\p{Script=Thai}]/u.test(words);

const fitting = (words: string, style: TextStyle): TextStyle =>
  isUnspaced(words) ? { ...style, letterSpacing: 0 } : style;

export const textWidth = (words: string, style: TextStyle): number =>
  measured(words, fitting(words, style)).width;

/** Writes a line in one face. */
export function paintTextAt(pen: Pen, words: string, style: TextStyle, place: WordsPlace): void {
  const { x, y, anchor = 0.5, maxWidth = Number.POSITIVE_INFINITY } = place;
  const layout = measured(words, fitting(words, style));
  const scale = Math.min(1, maxWidth / layout.width);
  pen.save();
  pen.fillStyle = cssColor(style.color ?? 0xff000000);
  pen.translate(x, y);
  pen.scale(scale, scale);
  layout.paint(pen, -anchor * layout.width, 0.3 * (style.size ?? 14) - layout.baseline);
  pen.restore();
}

interface MixedLetters {
  readonly size: number;
  readonly letterSpacing?: number;
}

export interface MixedStyle extends MixedLetters {
  readonly color: Color;
}

const anyColor: Color = 0xff000000;

/** Chinese characters one by one, other scripts by whole words, since their letters may join. */
const smallPieces = /\d+|\p{Script=Han}|\s+|[\u2066-\u2069]+|[^\d\s\p{Script=Han}\u2066-\u2069]+/gu;
const largePieces = /\d+|\D+/g;
/** Chromium breaks lines between two faces, also before the point that follows a number. */
const piecesToWrap = /\d+(?:\u00a0· )?|\D+/g;

/** Numbers in a face of their own, with a little room around them. */
function spansOf(
  words: string,
  { size, letterSpacing = 0 }: MixedLetters,
  // Where a line runs from the right, only words are sure to stay in one piece.
  pieces = textDirectionOf(words) === 'rtl' ? smallPieces : largePieces,
): TextSpan[] {
  const spacing = isUnspaced(words) ? 0 : letterSpacing;
  const numeralSize = 1.03 * size;
  const room = 0.04 * numeralSize;
  const numerals = serifNumeralStyle(anyColor, numeralSize, spacing);
  const letters = arabicStyleForDirection(kaitiTextStyle(anyColor, size, spacing), words);
  return (words.match(pieces) ?? []).map((text) =>
    /^\d/.test(text)
      ? { text, style: numerals, before: room, after: room }
      : { text, style: letters },
  );
}

/** A line that runs from the left needs no help of the page, which is slow to give it. */
function layOutLine(spans: readonly TextSpan[]): Paragraph {
  if (spans.some(({ text }) => textDirectionOf(text) === 'rtl')) return layOutParagraph(spans);
  let end = 0;
  const pieces = spans.map(({ text, style, before = 0, after = 0 }, span) => {
    const x = end + before;
    const { width } = measured(text, style);
    end = x + width + after;
    const font = canvasFontOf(style);
    const { letterSpacing = 0 } = style;
    const direction = 'ltr' as const;
    return {
      ...{ span, line: 0, text, font, letterSpacing, direction },
      ...{ color: '', x, baseline: 0, width },
    };
  });
  return { width: end, height: 0, baseline: 0, lineCount: 1, isCut: false, pieces };
}

const inColor = (paragraph: Paragraph, color: Color): Paragraph => ({
  ...paragraph,
  pieces: paragraph.pieces.map((piece) => ({ ...piece, color: cssColor(color) })),
});

export const mixedWidth = (words: string, style: MixedLetters): number =>
  layOutLine(spansOf(words, style)).width;

interface MixedRoom extends Pick<WordsPlace, 'anchor' | 'maxWidth'> {
  /** Where it is too long it wraps, and shrinks until it is no higher than this. */
  readonly maxHeight?: number;
}

interface MixedPlace extends WordsPlace, MixedRoom {
  /** Several lines stand around the middle of a single one; otherwise they go on below it. */
  readonly isCentred?: boolean;
}

function layOutIn(room: MixedRoom, words: string, style: MixedLetters) {
  const { anchor = 0.5, maxWidth = Number.POSITIVE_INFINITY, maxHeight } = room;
  const spans = spansOf(words, style);
  const line = layOutLine(spans);
  if (maxHeight === undefined || line.width <= maxWidth)
    return { paragraph: line, scale: Math.min(1, maxWidth / line.width) };
  const isFromLeft = textDirectionOf(words) === 'ltr';
  const pieces = isFromLeft ? spansOf(words, style, piecesToWrap) : spans;
  return wrapped(pieces, line.width, { maxWidth, maxHeight, align: alignAt(anchor, words) });
}

/** How many lines a text takes in letters of this size; nothing where a word alone is too long. */
export function linesIn(maxWidth: number, words: string, style: MixedLetters): number | undefined {
  const room = { anchor: 0, maxWidth, maxHeight: Number.POSITIVE_INFINITY };
  const { paragraph, scale } = layOutIn(room, words, style);
  return scale === 1 ? paragraph.lineCount : undefined;
}

/** Writes a line of brush letters and numbers. */
export function paintMixedRun(pen: Pen, words: string, style: MixedStyle, place: MixedPlace): void {
  const { x, y, anchor = 0.5 } = place;
  const { paragraph, scale } = layOutIn(place, words, style);
  pen.save();
  pen.translate(x, y);
  pen.scale(scale, scale);
  const ofSeveral = place.isCentred ? -paragraph.height / 2 : -0.55 * style.size;
  const top = paragraph.lineCount > 1 ? ofSeveral : 0.3 * style.size - paragraph.baseline;
  paintParagraph(pen, inColor(paragraph, style.color), { x: -anchor * paragraph.width, y: top });
  pen.restore();
}

type Words = readonly [words: string, style: MixedStyle];

interface Row {
  readonly from: number;
  readonly to: number;
  readonly y: number;
}

const rowGap = 12;

/** Two texts at the ends of a row. Where they don't fit, the longer one shrinks. */
export function paintRow(pen: Pen, left: Words, right: Words, { from, to, y }: Row): void {
  const room = to - from - rowGap;
  const ofRight = Math.min(mixedWidth(...right), Math.max(room / 2, room - mixedWidth(...left)));
  paintMixedRun(pen, ...right, { x: to, y, anchor: 1, maxWidth: ofRight });
  paintMixedRun(pen, ...left, { x: from, y, anchor: 0, maxWidth: room - ofRight });
}

/** Wrapped lines keep to the side that a single one stands on. */
function alignAt(anchor: number, words: string): ParagraphBox['align'] {
  if (anchor === 0.5) return 'center';
  return (anchor === 0) === (textDirectionOf(words) === 'ltr') ? 'start' : 'end';
}

const smallestScale = 0.5;

interface WrappingRoom extends Pick<ParagraphBox, 'align'> {
  readonly maxWidth: number;
  readonly maxHeight: number;
}

const lineHeight = 1.3;

/** Of the scripts that break between words only. */
const wholeWords =
  /[\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Arabic}\p{Script=Devanagari}\p{M}]+/gu;

const longestWord = (spans: readonly TextSpan[]): number =>
  Math.max(
    1,
    ...spans.flatMap(({ text, style }) =>
      (text.match(wholeWords) ?? []).map((word) => measured(word, style).width),
    ),
  );

/** As large as there is room for, and without a word that is broken off. */
function wrapped(spans: readonly TextSpan[], length: number, room: WrappingRoom) {
  const { maxWidth, maxHeight, align } = room;
  const letterSize = Math.min(...spans.map(({ style }) => style.size ?? 14));
  // To ask the page takes long: what can't fit isn't tried. Lines may leave out the space at their end.
  const isTooMuch = (scale: number) =>
    Math.ceil((0.9 * length * scale) / maxWidth) * lineHeight * letterSize * scale > maxHeight;
  const whole = clamp((0.99 * maxWidth) / longestWord(spans), smallestScale, 1);
  for (let scale = whole; ; scale -= 0.05) {
    if (scale > smallestScale && isTooMuch(scale)) continue;
    const paragraph = layOutParagraph(spans, { width: maxWidth / scale, align });
    if (paragraph.height * scale <= maxHeight || scale <= smallestScale)
      return { paragraph, scale };
  }
}

interface ArcPlace {
  readonly centre: { readonly x: number; readonly y: number };
  readonly radius: number;
  /** From the top, clockwise, to the middle of the text. */
  readonly radians: number;
  readonly maxLength: number;
}

/** Writes a line along a circle. */
export function paintArcText(pen: Pen, words: string, style: MixedStyle, place: ArcPlace): void {
  const { centre, radius, radians, maxLength } = place;
  const line = inColor(layOutLine(spansOf(words, style, smallPieces)), style.color);
  const scale = Math.min(1, maxLength / line.width);
  for (const piece of line.pieces) {
    const middle = piece.x + piece.width / 2;
    pen.save();
    pen.translate(centre.x, centre.y);
    pen.rotate(radians + ((middle - line.width / 2) * scale) / radius);
    pen.translate(0, -radius);
    pen.scale(scale, scale);
    const y = 0.3 * style.size - line.baseline;
    paintParagraph(pen, { ...line, pieces: [piece] }, { x: -middle, y });
    pen.restore();
  }
}
