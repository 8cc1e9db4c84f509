/*
 * Measures the back of a card and then places its parts, as two separate steps. layOutBack lays
 * out title, note and actions at one text scale after another until the sum of their heights fits
 * the card, and returns that layout. placeBack takes a finished layout and turns its heights into
 * positions for a given share of opening, without measuring text again. Both count with the
 * margins and gaps declared at the top, so changing one of these moves the parts and the test of
 * fit together.
 */
import { withoutLineBreaks } from '#base/limited-text.ts';
import { clamp } from '#base/numbers.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import type { Color } from '#ui/color/color.ts';
import { placeTextBand, type TextBand } from '#ui/controls/text-band.ts';
import { goldHeadingStyle, paperCardWidth } from '#ui/icons/paper-painters.ts';
import { layOutParagraph, type Paragraph } from '#ui/text/paragraph.ts';
import type { TextStyle } from '#ui/text/styles.ts';
import { type CardColors, cardColors, cardStyles, proseWrapIn } from './card-styles.ts';
import type { BackWords } from './card-words.ts';
import { cardHeight } from './front-layout.ts';
import { candidateTextScales } from './text-scales.ts';

const sides = 32;
const top = 46;
const bottom = 40;
const contentWidth = paperCardWidth - 2 * sides;
/** Where seals and the photo ring stand, beside the texts. */
export const ringColumn = 40;
export const noteWidth = contentWidth - ringColumn;
/** The rings, and their seals, end with the texts' column. */
const ringSize = 28;
/**
 * Set aside whether or not there are photos: neither the test of fit nor placeBack looks at
 * hasPhotos.
 */
const photosHeight = 98;
const gapAfterTitle = 18;
const gapBeforeThree = 22;

export interface BackAction {
  readonly id: string;
  readonly text: string;
  readonly isSealed: boolean;
}

export interface BackRow extends BackAction {
  /** From the upper edge of the list. */
  readonly y: number;
  readonly height: number;
  readonly band: TextBand;
  readonly paragraph: Paragraph;
}

export interface BackLayout {
  readonly language: AppLanguage;
  readonly textScale: number;
  readonly words: BackWords;
  readonly title: Paragraph;
  readonly heading: { readonly text: string; readonly height: number; readonly color: Color };
  readonly rows: readonly BackRow[];
  readonly threeHeight: number;
  readonly hasPhotos: boolean;
  readonly note: {
    readonly text: string;
    readonly style: TextStyle;
    readonly pitch: number;
    readonly textScale: number;
    readonly band: TextBand;
    /** The note, or what stands in its place. */
    readonly paragraphs: readonly { readonly paragraph: Paragraph; readonly y: number }[];
    readonly leastHeight: number;
    readonly leastHeightOpen: number;
  };
}

interface BackInput {
  readonly words: BackWords;
  readonly language: AppLanguage;
  readonly textScale: number;
  readonly note: string;
  /** Says what might be written, while nothing is. */
  readonly showHint: boolean;
  readonly actions: readonly BackAction[];
  readonly hasPhotos: boolean;
  readonly colors?: CardColors;
}

function noteStyle(language: AppLanguage): TextStyle {
  return cardStyles(language).reading(cardColors.ink, 16, { height: 30 / 16, em: 0.06 });
}

function layOutRows(
  { actions, language, colors }: BackInput,
  textScale: number,
): readonly BackRow[] {
  // Grows as the map runs, so each row starts 1 unit below the end of the one before: rows 42 high
  // begin at 0, 43 and 86.
  let y = 0;
  return actions.map((action) => {
    const { ink, secondary } = colors ?? cardColors;
    const color = action.isSealed ? secondary : ink;
    const style = cardStyles(language).reading(color, 14, { height: 1.5, em: 0.04 });
    const band = placeTextBand(style, { y: 10, textScale });
    const paragraph = layOutParagraph(
      { text: action.text, style },
      { width: noteWidth, textScale, wrap: proseWrapIn(language) },
    );
    // A short action is held to 35 units from the top of its band, a long one grows with its text.
    // With bandTop 7 and textTop 10, one line of 21 gives max(42, 41) = 42, two lines give max(42,
    // 62) = 62.
    const height = Math.max(band.bandTop + 28 + 7, band.textTop + paragraph.height + 10);
    const row = { ...action, y, height, band, paragraph };
    y += height + 1;
    return row;
  });
}

/** The note is written where it stands, and a field's letters may be no smaller. */
const noteScaleOf = (textScale: number): number => Math.max(1, textScale);

function layOutNote({ words, language, note, showHint, colors }: BackInput, textScale: number) {
  const style = noteStyle(language);
  const pitch = 30 * textScale;
  const box = { width: noteWidth, textScale };
  // A blank note is laid out as it is when no hint is wanted, and then counts as one line.
  if (note.trim() !== '' || !showHint) {
    const paragraph = layOutParagraph({ text: withoutLineBreaks(note), style }, box);
    // The 0.01 keeps a rounding error from adding a line: a height of 90.2 at pitch 30 gives
    // 3.007, which would round up to 4 and so stays 3.
    const lines = note.trim() === '' ? 1 : Math.ceil(paragraph.height / pitch - 0.01);
    return { style, pitch, lines, paragraphs: [{ paragraph, y: 0 }] };
  }
  const { secondary } = colors ?? cardColors;
  const hintStyle = cardStyles(language).reading(secondary, 13, { height: 30 / 13, em: 0.08 });
  // A missing recall is dropped, so the hint moves up to the first line and one line is counted
  // instead of two.
  const lines = [words.recall, words.hint].flatMap((text) => text ?? []);
  const paragraphs = lines.map((text, line) => ({
    paragraph: layOutParagraph({ text, style: hintStyle }, { ...box, maxLines: 1 }),
    y: line * pitch,
  }));
  return { style, pitch, lines: lines.length, paragraphs };
}

function layOutAt(input: BackInput, textScale: number): BackLayout & { readonly fits: boolean } {
  const { words, language, hasPhotos } = input;
  const { cinnabar, faint, gold } = input.colors ?? cardColors;
  const styles = cardStyles(language);
  const title = layOutParagraph(
    [
      { text: words.number, style: styles.reading(cinnabar, 11.5, { height: 1.5, em: 0.2 }) },
      { text: words.title, style: styles.reading(faint, 11.5, { height: 1.5, em: 0.2 }) },
    ],
    { width: contentWidth, align: 'center', maxLines: 2, textScale },
  );
  const headingHeight = (goldHeadingStyle(language).size ?? 11.5) * 1.5 * textScale;
  const rows = layOutRows(input, textScale);
  const last = rows.at(-1);
  const threeHeight = headingHeight + 8 + (last ? last.y + last.height : 0);
  const noteScale = noteScaleOf(textScale);
  const { style, pitch, lines, paragraphs } = layOutNote(input, noteScale);

  const room = cardHeight - top - bottom + 0.5;
  const taken = title.height + gapAfterTitle + gapBeforeThree + threeHeight + photosHeight;
  // Spare lines are given up before the letters shrink: a note of one line asks for 4, 3 or 2, one
  // of six lines for 6 each time. With 420 taken and a pitch of 30, 4 lines would need 540 of
  // 520.5, so 3 are shown.
  const wanted = [4, 3, 2].map((least) => Math.max(least, lines));
  const shown = wanted.find((count) => taken + count * pitch <= room);
  return {
    fits: shown !== undefined,
    language,
    textScale,
    words,
    title,
    heading: { text: words.threeHeading, height: headingHeight, color: gold },
    rows,
    threeHeight,
    hasPhotos,
    note: {
      text: input.note,
      style,
      pitch,
      textScale: noteScale,
      band: placeTextBand(style, { textScale: noteScale }),
      paragraphs,
      leastHeight: (shown ?? Math.max(lines, 4)) * pitch,
      leastHeightOpen: 3 * pitch + 26,
    },
  };
}

/** The back of a card, at the largest text size up to the user's at which all of it has room. */
export function layOutBack(input: BackInput): BackLayout {
  let layout: ReturnType<typeof layOutAt> | undefined;
  // The first scale that fits is kept, so the candidates have to come largest first; if none fits,
  // the last one tried stays.
  for (const textScale of candidateTextScales(input.textScale)) {
    layout = layOutAt(input, textScale);
    if (layout.fits) break;
  }
  return layout!;
}

export interface BackPlaces {
  readonly height: number;
  /** The start edge of the texts and of the rings beside them. */
  readonly textX: number;
  readonly ringX: number;
  readonly x: number;
  readonly width: number;
  readonly titleY: number;
  readonly noteY: number;
  readonly noteHeight: number;
  readonly threeY: number;
  readonly photosY: number;
  /** How much is left of what gives way to the note, in height and to the eye. */
  readonly shownShare: number;
  /**
   * Reaches 0 when the note is two thirds open, before the height does; half open it is (1/2 -
   * 1/3) * 1.5 = 0.25.
   */
  readonly shownOpacity: number;
}

/** Where everything is while the note opens, `open` from 0 to 1, on a card of that height. */
export function placeBack(
  layout: BackLayout,
  { open = 0, height = cardHeight }: { readonly open?: number; readonly height?: number } = {},
): BackPlaces {
  const { title, note, threeHeight, language } = layout;
  const shownShare = 1 - open;
  const room = height - top - bottom - title.height - gapAfterTitle;
  const below = (gapBeforeThree + threeHeight + photosHeight) * shownShare;
  const least = note.leastHeight + (note.leastHeightOpen - note.leastHeight) * open;
  const noteY = top + title.height + gapAfterTitle;
  // The note takes what the parts below give up. With 477 of room and 300 below, it is 177 high
  // when closed, 327 half open and 477 open. Where `least` is larger, it pushes the actions and
  // photos down instead.
  const noteHeight = Math.max(least, room - below);
  const threeY = noteY + noteHeight + gapBeforeThree * shownShare;
  const isMirrored = language === 'ar';
  return {
    height,
    x: sides,
    width: contentWidth,
    textX: isMirrored ? sides : sides + ringColumn,
    ringX: isMirrored ? paperCardWidth - sides - ringSize : sides,
    titleY: top,
    noteY,
    noteHeight,
    threeY,
    photosY: threeY + threeHeight * shownShare,
    shownShare,
    shownOpacity: clamp((shownShare - 1 / 3) * 1.5, 0, 1),
  };
}
