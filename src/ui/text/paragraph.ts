import { graphemes } from '#base/graphemes.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { RecentMap } from '#base/recent-map.ts';
import { factsWithPoints, pointBetween } from '#l10n/line-breaks.ts';
import { cssColor } from '../color/color.ts';
import { fontsArrived } from './app-fonts.ts';
import { lineStarts } from './line-starts.ts';
import { textDirectionOf } from './text-direction.ts';
import type { Pen } from './text-layout.ts';
import { cssOf, type TextStyle } from './text-style.ts';

export interface TextSpan {
  readonly text: string;
  readonly style: TextStyle;
  /** Room before and after it, and how far it stands above the line. */
  readonly before?: number;
  readonly after?: number;
  readonly rise?: number;
}

export interface ParagraphBox {
  /** Left out, the text stays on one line however long it is. */
  readonly width?: number;
  readonly align?: 'start' | 'center' | 'end';
  /** `pretty` leaves no short word alone on the last line. Centred lines are always alike. */
  readonly wrap?: 'wrap' | 'pretty';
  /** Otherwise that of the words. */
  readonly direction?: 'ltr' | 'rtl';
  /** What goes beyond ends in dots. */
  readonly maxLines?: number;
  /** The text size set by the user, as far as the text may follow it. */
  readonly textScale?: number;
}

/** What stands together on one line in one style. */
interface Piece {
  readonly span: number;
  readonly line: number;
  readonly text: string;
  readonly font: string;
  readonly letterSpacing: number;
  readonly color: string;
  readonly direction: 'ltr' | 'rtl';
  readonly x: number;
  readonly baseline: number;
  readonly width: number;
}

/** A text broken into lines just as the page would break it, for painters. */
export interface Paragraph {
  readonly width: number;
  readonly height: number;
  /** Of the first line. */
  readonly baseline: number;
  readonly lineCount: number;
  readonly isCut: boolean;
  readonly pieces: readonly Piece[];
}

let host: HTMLElement | undefined;
let pen: OffscreenCanvasRenderingContext2D | undefined;

function measuringHost(): HTMLElement {
  if (host?.isConnected) return host;
  host = document.createElement('div');
  host.setAttribute('aria-hidden', 'true');
  host.style.cssText =
    'position:fixed;left:0;top:0;width:0;height:0;overflow:hidden;visibility:hidden;' +
    'contain:strict;pointer-events:none;font-family:var(--body-families,system-ui)';
  document.body.append(host);
  return host;
}

function measuringPen(font: string, letterSpacing: number): OffscreenCanvasRenderingContext2D {
  pen ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  pen.font = font;
  pen.letterSpacing = `${letterSpacing}px`;
  return pen;
}

/** In plain pixels: whoever draws decides how much of the user's text size applies. */
function inPixels(style: TextStyle, textScale: number): Partial<CSSStyleDeclaration> {
  const { size = 14, letterSpacing = 0 } = style;
  const { fontSize: _, letterSpacing: __, color: ___, ...css } = cssOf(style);
  return {
    ...(css as Partial<CSSStyleDeclaration>),
    fontWeight: `${style.weight ?? 400}`,
    lineHeight: `${style.height ?? 1.3}`,
    fontSize: `${size * textScale}px`,
    letterSpacing: `${letterSpacing * textScale}px`,
  };
}

/** The one that the page shows where a word goes on in the next line. */
const hyphenBetween = (line: string, rest: string): string =>
  /[\p{Script=Latin}\p{Script=Cyrillic}]$/u.test(line) && /^\p{L}/u.test(rest) ? '-' : '';

function piecesOf(node: Text, span: number, origin: DOMRect, style: TextStyle, scale: number) {
  const computed = getComputedStyle(node.parentElement!);
  const { fontWeight, fontSize, fontFamily } = computed;
  const font = `${fontWeight} ${fontSize} ${fontFamily}`;
  const letterSpacing = (style.letterSpacing ?? 0) * scale;
  const metrics = measuringPen(font, letterSpacing).measureText('x');
  const drop = (metrics.fontBoundingBoxAscent - metrics.fontBoundingBoxDescent) / 2;
  const range = document.createRange();
  const starts = lineStarts(node.length, (start, end) => {
    range.setStart(node, start);
    range.setEnd(node, end);
    return [...range.getClientRects()];
  });
  return starts.flatMap(({ start, middle }, line) => {
    const end = starts[line + 1]?.start ?? node.length;
    const whole = node.data.slice(start, end);
    const text = whole.trimEnd() + hyphenBetween(whole, node.data.slice(end));
    if (text === '') return [];
    range.setStart(node, start);
    range.setEnd(node, start + whole.trimEnd().length);
    const rect = range.getBoundingClientRect();
    return {
      span,
      line: 0,
      text,
      font,
      letterSpacing,
      color: cssColor(style.color ?? 0xff000000),
      direction: computed.direction as 'ltr' | 'rtl',
      x: rect.left - origin.left,
      baseline: middle - origin.top + drop,
      width: rect.width,
    };
  });
}

/** Gives pieces of the same line the same number, whatever their sizes. */
function numbered(pieces: readonly Piece[], lineHeight: number): readonly Piece[] {
  let line = -1;
  let last = Number.NEGATIVE_INFINITY;
  return pieces.map((piece) => {
    if (piece.baseline > last + lineHeight / 2) {
      line += 1;
      last = piece.baseline;
    }
    return { ...piece, line };
  });
}

/** Ends the last line that there is room for in dots. */
function cutAt(
  pieces: readonly Piece[],
  rest: string,
  { width = 0, align = 'start' }: ParagraphBox,
): readonly Piece[] {
  const last = pieces.at(-1)!;
  const measure = measuringPen(last.font, last.letterSpacing);
  const letters = graphemes(`${last.text}${rest}`);
  const before = pieces
    .filter((piece) => piece.line === last.line && piece !== last)
    .reduce((sum, piece) => sum + piece.width, 0);
  const room = width - before;
  const shown = (count: number) => `${letters.slice(0, count).join('').trimEnd()}…`;
  const fits = (count: number) =>
    measure.measureText(shown(count)).width - last.letterSpacing <= room;
  let [count, tooMany] = [1, letters.length + 1];
  while (tooMany - count > 1) {
    const middle = (count + tooMany) >> 1;
    if (fits(middle)) count = middle;
    else tooMany = middle;
  }
  const text = shown(count);
  const taken = measure.measureText(text).width;
  const atLeft = (align === 'start') === (last.direction === 'ltr');
  const x = align === 'center' ? (room - taken) / 2 : atLeft ? last.x : room - taken;
  return [...pieces.slice(0, -1), { ...last, text, x, width: taken }];
}

function textIn(element: HTMLElement, text: string): Text {
  const node = document.createTextNode(text);
  element.append(node);
  return node;
}

const goesOn = (text: string | undefined): boolean =>
  text !== undefined && !text.endsWith(pointBetween);

/**
 * Lines rather end with a fact than inside it, as on pages. One that has parts in other spans isn't
 * boxed: a line could break between box and rest, as in a date whose numbers have their own face.
 */
function factsIn(
  element: HTMLElement,
  text: string,
  textBefore: string | undefined,
  isLast: boolean,
): readonly Text[] {
  const facts = factsWithPoints(text);
  if (facts.length === 1) return [textIn(element, text)];
  return facts.map((fact, place) => {
    if (place > 0) element.append(' ');
    const isPart =
      (place === 0 && goesOn(textBefore)) ||
      (place === facts.length - 1 && !isLast && goesOn(text));
    if (isPart) return textIn(element, fact);
    const part = document.createElement('span');
    part.style.display = 'inline-block';
    element.append(part);
    return textIn(part, fact);
  });
}

/** Facts of one text that share a line are one piece again. */
function joined(pieces: readonly Piece[]): readonly Piece[] {
  const whole: Piece[] = [];
  for (const piece of pieces) {
    const last = whole.at(-1);
    if (last?.span !== piece.span || last.line !== piece.line) {
      whole.push(piece);
      continue;
    }
    const x = Math.min(last.x, piece.x);
    const width = Math.max(last.x + last.width, piece.x + piece.width) - x;
    whole[whole.length - 1] = { ...last, text: `${last.text} ${piece.text}`, x, width };
  }
  return whole;
}

/** Puts a text on the page, and gives the call that measures it there. */
function place(spans: readonly TextSpan[], box: ParagraphBox): () => Paragraph {
  const { width, align = 'start', wrap = 'wrap', direction, textScale = 1 } = box;
  const paragraph = document.createElement('div');
  const [first] = spans;
  Object.assign(paragraph.style, first && inPixels(first.style, textScale), {
    position: 'absolute',
    width: width === undefined ? 'max-content' : `${width}px`,
    textAlign: align,
    textWrap: align === 'center' ? 'balance' : wrap,
    whiteSpace: width === undefined ? 'pre' : 'pre-wrap',
    overflowWrap: 'anywhere',
    direction: direction ?? textDirectionOf(spans.map(({ text }) => text).join('')),
  });
  const nodes = spans.map(({ text, style, before = 0, after = 0, rise = 0 }, place) => {
    const element = document.createElement('span');
    Object.assign(element.style, inPixels(style, textScale), {
      marginInline: `${before * textScale}px ${after * textScale}px`,
      verticalAlign: `${rise * textScale}px`,
    });
    paragraph.append(element);
    if (width === undefined) return [textIn(element, text)];
    return factsIn(element, text, spans[place - 1]?.text, place === spans.length - 1);
  });
  measuringHost().append(paragraph);
  return () => measured(paragraph, nodes, spans, box);
}

function measured(
  paragraph: HTMLElement,
  nodes: readonly (readonly Text[])[],
  spans: readonly TextSpan[],
  box: ParagraphBox,
): Paragraph {
  const { width, maxLines = Number.POSITIVE_INFINITY, textScale = 1 } = box;
  const [first] = spans;
  const lineHeight = (first?.style.size ?? 14) * (first?.style.height ?? 1.3) * textScale;
  const linesNow = () =>
    Math.max(1, Math.round(paragraph.getBoundingClientRect().height / lineHeight));
  // Facts that stay whole take more lines: better to break one than to lose its end.
  if (linesNow() > maxLines)
    for (const node of nodes.flat()) node.parentElement!.style.display = 'inline';
  const origin = paragraph.getBoundingClientRect();
  const pieces = nodes.flatMap((ofSpan, span) =>
    ofSpan.flatMap((node) => piecesOf(node, span, origin, spans[span]!.style, textScale)),
  );
  const all = joined(numbered(pieces, lineHeight));

  const lineCount = linesNow();
  const common = { width: width ?? origin.width, baseline: all[0]?.baseline ?? 0 };
  if (lineCount <= maxLines)
    return { ...common, height: origin.height, lineCount, isCut: false, pieces: all };
  const kept = all.filter(({ line }) => line < maxLines);
  const beyond = all.filter(({ line, span }) => line >= maxLines && span === kept.at(-1)?.span);
  const rest = beyond.map(({ text }) => ` ${text}`).join('');
  return {
    ...common,
    height: lineHeight * maxLines,
    lineCount: maxLines,
    isCut: true,
    pieces: kept.length > 0 ? cutAt(kept, rest, box) : [],
  };
}

const paragraphs = new RecentMap<string, Paragraph>(800);

/** Goes up when letters have changed their width: whoever keeps paragraphs lays them out again. */
export const paragraphGeneration = new ValueNotifier(0);

fontsArrived.listen(() => {
  paragraphs.clear();
  paragraphGeneration.value += 1;
});

function keyOf(spans: readonly TextSpan[], box: ParagraphBox): string {
  const { lang, dir, style } = document.documentElement;
  const surroundings = [lang, dir, style.getPropertyValue('--body-font')];
  return JSON.stringify([surroundings, spans, box]);
}

/** By their keys: each puts a text on the page, and gives the call that measures it there. */
type Missing = Map<string, () => () => Paragraph>;

/** While `inOneLayout` finds out what it needs. */
let missing: Missing | undefined;

/** How large it is will be known at the second try. */
const unmeasured: Paragraph = {
  width: Number.NaN,
  height: Number.NaN,
  baseline: Number.NaN,
  lineCount: 1,
  isCut: false,
  pieces: [],
};

/** Breaks a text into lines; the same text in the same box is measured once. */
export function layOutParagraph(
  text: TextSpan | readonly TextSpan[],
  box: ParagraphBox = {},
): Paragraph {
  const spans = 'text' in text ? [text] : text;
  const key = keyOf(spans, box);
  if (missing && !paragraphs.has(key)) {
    // A width that hangs on another text has to wait for it.
    if (!Number.isNaN(box.width)) missing.set(key, () => place(spans, box));
    return unmeasured;
  }
  return paragraphs.get(key, () => measureAll([place(spans, box)])[0]!);
}

function measureAll(measures: readonly (() => Paragraph)[]): readonly Paragraph[] {
  const all = measures.map((measure) => measure());
  measuringHost().replaceChildren();
  return all;
}

/**
 * Does work that lays out many texts, for which the page would be laid out each time: a first try
 * finds out which they are, then most are measured at once.
 */
export function inOneLayout<Result>(work: () => Result): Result {
  const needed: Missing = new Map();
  missing = needed;
  try {
    const result = work();
    if (needed.size === 0) return result;
  } finally {
    missing = undefined;
  }
  const placed = [...needed.values()].map((put) => put());
  const all = measureAll(placed);
  [...needed.keys()].forEach((key, index) => {
    paragraphs.get(key, () => all[index]!);
  });
  return work();
}

/** The beginning of a text whose rest can be scrolled to. */
export function firstLines(paragraph: Paragraph, lines: number): Paragraph {
  const { height, lineCount, pieces } = paragraph;
  if (lineCount <= lines) return paragraph;
  return {
    ...paragraph,
    height: (height / lineCount) * lines,
    lineCount: lines,
    pieces: pieces.filter(({ line }) => line < lines),
  };
}

/** Draws a text with its upper left corner at the point. */
export function paintParagraph(
  pen: Pen,
  { pieces }: Paragraph,
  { x, y, opacityOf }: { x: number; y: number; opacityOf?: (span: number) => number },
): void {
  pen.save();
  pen.textAlign = 'left';
  pen.textBaseline = 'alphabetic';
  const { globalAlpha } = pen;
  for (const piece of pieces) {
    const opacity = opacityOf?.(piece.span) ?? 1;
    if (opacity <= 0) continue;
    pen.globalAlpha = globalAlpha * opacity;
    pen.font = piece.font;
    pen.letterSpacing = `${piece.letterSpacing}px`;
    pen.direction = piece.direction;
    pen.fillStyle = piece.color;
    pen.fillText(piece.text, x + piece.x, y + piece.baseline);
  }
  pen.restore();
}

/** The same in one line that shrinks where it would be too long. */
export function paintFitted(
  pen: Pen,
  paragraph: Paragraph,
  place: {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly align?: 'left' | 'center' | 'right';
  },
): void {
  const { x, y, width, align = 'left' } = place;
  const scale = Math.min(1, width / Math.max(1, paragraph.width));
  const room = width - paragraph.width * scale;
  pen.save();
  pen.translate(
    x + (align === 'left' ? 0 : align === 'center' ? room / 2 : room),
    y + (paragraph.height * (1 - scale)) / 2,
  );
  pen.scale(scale, scale);
  paintParagraph(pen, paragraph, { x: 0, y: 0 });
  pen.restore();
}
