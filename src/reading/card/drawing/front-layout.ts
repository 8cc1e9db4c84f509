/*
 * Measures and places what stands on the front of a card. layOutFront tries one text scale after
 * another with layOutAt, until the hexagrams can be drawn at 0.8 of their size or more. layOutAt
 * works from both ends: header and question push `y` down from the top, footer and commentary are
 * stacked up from the bottom, and the column from hexagramColumn is scaled into the room between.
 * So the column has to be placed last, when both edges are known.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import type { Color } from '#ui/color/color.ts';
import { paperCardWidth } from '#ui/icons/paper-painters.ts';
import {
  firstLines,
  inOneLayout,
  layOutParagraph,
  type Paragraph,
  type ParagraphBox,
  type TextSpan,
} from '#ui/text/paragraph.ts';
import type { TextStyle } from '#ui/text/styles.ts';
import { hexagramsSize } from '../reveal/hexagram-painter.ts';
import { type CardColors, cardColors, cardStyles, proseWrapIn } from './card-styles.ts';
import type { FrontWords } from './card-words.ts';
import { type ExcerptFit, fitExcerpt } from './excerpt.ts';
import { candidateTextScales } from './text-scales.ts';

/**
 * back-layout.ts measures against this too, so both sides have to fit the same height.
 */
export const cardHeight = 606;
const sides = 32;
const top = 46;
const bottom = 48;
const footerBottom = 24;
const textWidth = paperCardWidth - 2 * sides;
const excerptLines = 5;
/** Smaller than this the hexagrams can't be read at arm's length; the texts give way first. */
const smallestHexagrams = 0.8;
/** Between them and what is above and below. */
const leastAir = 14;

/** In the card's own units, from its upper left corner. */
export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

interface PlacedText {
  readonly paragraph: Paragraph;
  readonly x: number;
  readonly y: number;
}

/**
 * The paragraph was laid out without a width and may be wider than its box; the box says how much
 * room there is, and `align` to which side the text keeps.
 */
interface FittedText {
  readonly paragraph: Paragraph;
  readonly box: Box;
  readonly align: 'left' | 'center' | 'right';
}

export interface FrontLayout {
  readonly height: number;
  readonly textScale: number;
  readonly reading: SignReading;
  readonly texts: readonly PlacedText[];
  readonly fitted: readonly FittedText[];
  readonly headerLine: number;
  readonly excerptTitle: { readonly text: string; readonly box: Box; readonly color: Color };
  /** Hexagrams, names, advice and mark: drawn in a box of their own, as large as it may be. */
  readonly hexagrams: {
    /**
     * From 0 to 1, and meant for the paragraphs below: their x counts from the column's middle and
     * their y from its upper edge, both before scaling.
     */
    readonly scale: number;
    /** The column's middle and upper edge on the card. */
    readonly x: number;
    readonly y: number;
    readonly names: PlacedText;
    /** What changes stands on the right, what it becomes on the left. */
    readonly isMirrored: boolean;
    readonly others: readonly PlacedText[];
  };
  /** As much of the commentary as there is room for. */
  readonly excerpt: ExcerptFit &
    PlacedText & {
      readonly whole: Paragraph;
      readonly scrolls: boolean;
    };
  /** Where a touch means one thing. */
  readonly places: {
    readonly figure: Box;
    /** The figure, with the names and the advice below it. */
    readonly column: Box;
    readonly day: Box;
    readonly commentary: Box;
  };
}

interface FrontInput {
  readonly words: FrontWords;
  readonly reading: SignReading;
  readonly language: AppLanguage;
  /**
   * For layOutFront the user's size, for layOutAt the candidate being tried.
   */
  readonly textScale: number;
  readonly height?: number;
  readonly colors?: CardColors;
  /** A commentary that is too long isn't shortened: the rest can be scrolled to. */
  readonly scrollsCommentary?: boolean;
}

function hexagramColumn({ words, reading, language, textScale, colors }: FrontInput) {
  const { ink, faint, secondary, gold } = colors ?? cardColors;
  const styles = cardStyles(language);
  const centred = (text: TextSpan | readonly TextSpan[], more: ParagraphBox = {}) =>
    layOutParagraph(text, { width: textWidth, align: 'center', textScale, ...more });

  // Takes no text scale, so smaller letters shorten the column but not the figure, and that raises
  // the scale at which the column fits.
  const figure = hexagramsSize(reading);
  const nameStyle = styles.reading(ink, 30, { weight: 700, height: 1.1, em: 0.14 });
  const nameSpans = [
    { text: words.name, style: nameStyle },
    ...(words.changedName
      ? [
          {
            text: '之',
            style: styles.reading(faint, 15, { height: 1.1 }),
            before: 7.5,
            after: 7.5,
            rise: 4.5,
          },
          { text: words.changedName, style: nameStyle },
        ]
      : []),
  ];
  // Chinese names stand from the left in any line: those who read from the right get them turned.
  const isMirrored = language === 'ar';
  const names = centred(isMirrored ? nameSpans.reverse() : nameSpans);
  const theme = centred({ text: words.theme, style: styles.theme }, { maxLines: 4 });
  const markStyle = (color: number) => styles.plain(color, 11.5, { height: 1.4, em: 0.2 });
  const { mark, natalStar } = words.mark ?? {};
  // The dot belongs to the mark's own span, so it keeps that colour and appears only with a star
  // after it.
  const markLine =
    mark &&
    centred(
      [
        { text: natalStar ? `${mark} ·` : mark, style: markStyle(secondary) },
        ...(natalStar ? [{ text: natalStar, style: markStyle(gold), before: 4 }] : []),
      ],
      { maxLines: 2 },
    );

  const namesTop = figure.height + 26;
  const themeTop = namesTop + names.height + 12;
  const markTop = themeTop + theme.height + 14;
  const x = -textWidth / 2;
  return {
    figure,
    names: { paragraph: names, x, y: namesTop },
    isMirrored,
    others: [
      { paragraph: theme, x, y: themeTop },
      ...(markLine ? [{ paragraph: markLine, x, y: markTop }] : []),
    ],
    height: markLine ? markTop + markLine.height : themeTop + theme.height,
  };
}

/** Lays out everything at one text size. */
function layOutAt(input: FrontInput): FrontLayout {
  const { words, reading, language, textScale, height = cardHeight } = input;
  const { ink, secondary, cinnabar, gold } = input.colors ?? cardColors;
  const styles = cardStyles(language);
  const line = (text: string, style: TextStyle) => layOutParagraph({ text, style }, { textScale });
  const block = (text: string, style: TextStyle, more: ParagraphBox = {}) =>
    layOutParagraph({ text, style }, { width: textWidth, textScale, ...more });
  const texts: PlacedText[] = [];
  const fitted: FittedText[] = [];

  const ordinal = line(words.ordinal, styles.reading(cinnabar, 13, { height: 1.3, em: 0.3 }));
  const day = line(words.day, styles.plain(secondary, 11.5, { height: 1.3, em: 0.2 }));
  const rowHeight = Math.max(ordinal.height, day.height);
  const isMirrored = language === 'ar';
  const ordinalX = isMirrored ? sides + textWidth - ordinal.width : sides;
  texts.push({ paragraph: ordinal, x: ordinalX, y: top });
  // Moves the day so that both baselines meet: with baselines at 14 and 12 it starts at 46 + 14 -
  // 12 = 48.
  const dayBox = {
    x: isMirrored ? sides : sides + ordinal.width + 12,
    y: top + ordinal.baseline - day.baseline,
    width: textWidth - ordinal.width - 12,
    height: day.height,
  };
  fitted.push({ paragraph: day, box: dayBox, align: isMirrored ? 'left' : 'right' });
  let y = top + rowHeight;
  if (words.gloss) {
    const gloss = line(words.gloss, styles.plain(secondary, 10, { height: 1.3, em: 0.06 }));
    const box = { x: sides, y: y + 3, width: textWidth, height: gloss.height };
    fitted.push({ paragraph: gloss, box, align: isMirrored ? 'right' : 'left' });
    y += 3 + gloss.height;
  }
  const headerLine = y + 10;
  y = headerLine + 1;

  if (words.question) {
    const glyph = line(words.question.glyph, styles.reading(cinnabar, 12, { height: 1.6 }));
    const room = textWidth - glyph.width - 8;
    const style = styles.reading(ink, 14, { height: 1.6 });
    const whole = line(words.question.text, style);
    // No wider than the question, so that glyph and text are centred as one group; the extra unit
    // keeps rounding from breaking the line. With a textWidth of 300, a glyph of 12 and a question
    // of 150.3, room is 280, width 152 and left 32 + 128 / 2 = 96.
    const width = Math.min(room, Math.ceil(whole.width) + 1);
    const asked = block(words.question.text, style, { width, maxLines: 4 });
    const left = sides + (textWidth - glyph.width - 8 - width) / 2;
    texts.push(
      { paragraph: glyph, x: isMirrored ? left + width + 8 : left, y: y + 18 },
      { paragraph: asked, x: isMirrored ? left : left + glyph.width + 8, y: y + 16 },
    );
    y += 16 + asked.height;
  }

  const footerStyle = styles.plain(secondary, 11, { height: 1.3, em: 0.18 });
  const imprint = line(words.imprint, footerStyle);
  // The imprint is measured first because it keeps its full width; the footer wraps in what is
  // left, 12 units apart.
  const footerRoom = textWidth - imprint.width - 12;
  // No wider than its words, so that either direction begins where it should.
  const footerWidth = Math.min(footerRoom, Math.ceil(line(words.footer, footerStyle).width) + 1);
  const footer = block(words.footer, footerStyle, { width: footerWidth, maxLines: 2 });
  // Counted from `height`, so a taller card moves footer and commentary down and leaves the
  // hexagrams more room.
  const footerTop = height - footerBottom - footer.height;
  texts.push(
    {
      paragraph: footer,
      x: isMirrored ? sides + textWidth - footerWidth : sides,
      y: footerTop,
    },
    {
      paragraph: imprint,
      x: isMirrored ? sides : sides + textWidth - imprint.width,
      y: footerTop + (footer.height - imprint.height) / 2,
    },
  );

  const excerptStyle = styles.reading(ink, 14, { height: 1.75, em: 0.04 });
  const commentary = (text: string, more: ParagraphBox = {}) =>
    block(text, excerptStyle, { wrap: proseWrapIn(language), ...more });
  const whole = commentary(words.overview);
  const shortened = (text: string) => commentary(text, { maxLines: excerptLines });
  // Must be the very same object as `whole` when nothing is left out: the test of fit below
  // compares them by identity, and so answers for the full text without another layout.
  const beginning = firstLines(whole, excerptLines);
  // The length of the visible beginning tells fitExcerpt near which sentence to start trying.
  const excerpt = fitExcerpt(
    words.overview,
    (text) => (text === words.overview ? beginning === whole : !shortened(text).isCut),
    beginning.pieces.map((piece) => piece.text).join(' ').length,
  );
  const scrolls = excerpt.isTruncated && input.scrollsCommentary === true;
  // A scrolled commentary shows its plain first lines, as the rest follows; a fixed one that is
  // too long is laid out anew to end with a sentence, or with dots if not even one fits.
  const paragraph = scrolls || !excerpt.isTruncated ? beginning : shortened(excerpt.text);
  const titleHeight = 11.5 * 1.5 * textScale;
  // The commentary ends at the bottom margin or 8 units above the footer, whichever is higher. At
  // a height of 606 a footer of one line of 14.3 leaves 558 against 559.7, so the margin decides;
  // two lines leave 545.4, so the footer does.
  const excerptTop = Math.min(height - bottom, footerTop - 8) - paragraph.height;
  const titleBox = {
    x: sides,
    y: excerptTop - 8 - titleHeight,
    width: textWidth,
    height: titleHeight,
  };
  const column = hexagramColumn(input);
  const gap = words.question ? 18 : 24;
  const room = titleBox.y - gap - y;
  // Never enlarged, and 0 when nothing is left. With 300 of room and a column of 320, 272 / 320 =
  // 0.85 is enough; with 268 it is 0.75, and layOutFront goes on to the next candidate.
  const scale = Math.min(1, Math.max(0, room - 2 * leastAir) / column.height);
  const columnTop = y + (room - column.height * scale) / 2;
  const middle = sides + textWidth / 2;
  return {
    height,
    textScale,
    reading,
    texts,
    fitted,
    headerLine,
    excerptTitle: { text: words.excerptTitle, box: titleBox, color: gold },
    hexagrams: {
      scale,
      x: middle,
      y: columnTop,
      names: column.names,
      isMirrored: column.isMirrored,
      others: column.others,
    },
    excerpt: { ...excerpt, paragraph, whole, scrolls, x: sides, y: excerptTop },
    places: {
      figure: {
        x: middle - (column.figure.width / 2) * scale,
        y: columnTop,
        width: column.figure.width * scale,
        height: column.figure.height * scale,
      },
      column: { x: sides, y: columnTop, width: textWidth, height: column.height * scale },
      day: dayBox,
      commentary: { ...titleBox, height: titleHeight + 8 + paragraph.height },
    },
  };
}

/** The front of a card, at the largest text size up to the user's at which all of it has room. */
export function layOutFront(input: FrontInput): FrontLayout {
  let layout: FrontLayout | undefined;
  // If no candidate reaches the limit, the last layout is returned with smaller hexagrams, so
  // there has to be at least one candidate.
  for (const textScale of candidateTextScales(input.textScale)) {
    layout = inOneLayout(() => layOutAt({ ...input, textScale }));
    if (layout.hexagrams.scale >= smallestHexagrams) break;
  }
  return layout!;
}
