/*
 * Paints the page of a tear-off calendar and, apart from it, the binding above and the leaf edges
 * below. A page starts with a kept picture of its grained paper, on which the rows are written
 * from top to bottom, each centred and shrunk to fit. Rows are placed in paper units, which the
 * scale turns into pixels. The pad leaves the middle of its canvas untouched, so it can lie over a
 * page.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { atOpacity, type Color } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { displayTextStyle, type TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture, ScenePictureHost } from '#ui/texture/picture-host.ts';
import { cachedLinearGradient, type GradientStop, radialGlow } from '#ui/texture/shaders.ts';
import { paintTextAt, textWidth } from '../../painting/paint-words.ts';
import type { TearLabels } from './tear-labels.ts';

/** The paper of the page in the window, and how large its units are. */
export interface Paper {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  /**
   * Pixels for one unit of the paper.
   */
  readonly scale: number;
}

interface PaperColors {
  readonly words: Color;
  readonly quiet: Color;
  readonly day: Color;
  readonly term: Color;
}

const byDay: PaperColors = {
  words: 0xff141414,
  quiet: 0xff2a2a2a,
  day: 0xff141414,
  term: 0xffc8291e,
};
const byNight: PaperColors = {
  words: 0xffd9d2c4,
  quiet: 0xffa89f90,
  day: 0xffe2dbcd,
  term: 0xffb84a3a,
};

export interface TearSheet {
  readonly paper: Paper;
  readonly isNight: boolean;
  readonly labels: TearLabels;
  readonly dayOfMonth: number;
  readonly language: AppLanguage;
}

/** Words that stand side by side. */
interface Piece {
  readonly words: string;
  readonly style: TextStyle;
}

/** All pages are of the same paper, and its grain takes a while. */
const papers = new ScenePictureHost();

export function paintTearSheet(pen: Pen, size: Size, sheet: TearSheet): void {
  const { paper, isNight, labels, dayOfMonth, language } = sheet;
  const { left, top, width, scale } = paper;
  const colors = isNight ? byNight : byDay;
  // All that the picture of the paper depends on. The pixel ratio is part of it, since another
  // screen needs another sharpness. Whatever else paintPaper comes to read must be added here, or
  // an old picture stays in use.
  const madeFrom = [size.width, size.height, isNight, devicePixelRatio];
  const ground = papers.picture(madeFrom, () =>
    drawPicture(size, devicePixelRatio, (brush) => paintPaper(brush, size, isNight)),
  );
  pen.drawImage(ground, 0, 0, size.width, size.height);

  // What is left out lets the rest move to the middle.
  const noLunar = labels.lunar === '' ? 48 : 0;
  // Rows below a missing one move up by its whole height, and every row moves down by half of what
  // was gained. Without lunar date and term the offset is 42: the header starts at 56 + 42 = 98
  // and the double hour at 399.56 - 84 + 42 = 357.56.
  const noTerm = labels.term === '' ? 36 : 0;
  const offset = (noLunar + noTerm) / 2;
  const isHan = readsHan(language);
  const styleOf = (color: Color, units: number, spacing = 0): TextStyle => {
    // Only languages that read Han get spacing; it would pull apart the joined letters of a script
    // such as Arabic.
    const letterSpacing = isHan ? spacing * scale : 0;
    return displayTextStyle(color, { language, size: units * scale, letterSpacing, height: 1 });
  };
  // Takes the top and height of a row in units and aims at its middle. At scale 2 without offset,
  // the header lies at top + (56 + 16.875) * 2 = top + 145.75. The 28 units taken off the width
  // leave 14 free at either side.
  const write = (pieces: readonly Piece[], from: number, height: number) =>
    paintRow(pen, pieces, {
      x: left + width / 2,
      y: top + (from + offset + height / 2) * scale,
      maxWidth: width - 28 * scale,
      isReversed: language === 'ar',
    });

  const header = styleOf(colors.words, 27);
  const slash = { words: '  ／  ', style: styleOf(atOpacity(colors.quiet, 0.5), 27) };
  write(
    [{ words: labels.month, style: header }, slash, { words: labels.weekday, style: header }],
    56,
    33.75,
  );
  const digits: TextStyle = {
    color: colors.day,
    size: 196 * scale,
    weight: 900,
    letterSpacing: -1.96 * scale,
    family: 'Tessavel Calendar Numerals',
    fallback: ['serif'],
  };
  // Digits reach higher than other letters.
  write([{ words: String(dayOfMonth), style: digits }], 108, 196 * 0.86);
  // May be empty: paintRow then draws nothing, and the rows below have already been moved up.
  write([{ words: labels.lunar, style: styleOf(colors.words, 32, 4.48) }], 279.56, 40);
  const pillars = styleOf(colors.quiet, 22, 1.76);
  write([{ words: labels.pillars, style: pillars }], 327.56 - noLunar, 27.5);
  if (labels.term) {
    const quiet = styleOf(colors.quiet, 22);
    const pentad = [' · ', labels.pentadOrdinal, ' ／ ', labels.pentad];
    const term = { words: labels.term, style: styleOf(colors.term, 22) };
    // Without a pentad its ordinal and the separators go too, so that no stray dot or slash
    // follows the term.
    const rest = labels.pentad ? pentad.map((words) => ({ words, style: quiet })) : [];
    // Only the lunar gap counts here, as this row is itself the term; the double hour below
    // subtracts both.
    write([term, ...rest], 363.56 - noLunar, 27.5);
  }
  const hour = styleOf(atOpacity(colors.quiet, 0.8), 19, 1.14);
  write([{ words: labels.doubleHour, style: hour }], 399.56 - noLunar - noTerm, 23.75);
}

interface RowPlace {
  /** Of its middle. */
  readonly x: number;
  readonly y: number;
  readonly maxWidth: number;
  readonly isReversed: boolean;
}

/** One line in the middle of the page, shrunk as a whole where it is too long. */
function paintRow(pen: Pen, pieces: readonly Piece[], place: RowPlace): void {
  // Pieces are laid out from the left, so a language read from the right needs the last one first.
  // The copy leaves the caller's array as it was.
  const inOrder = place.isReversed ? pieces.toReversed() : pieces;
  const widths = inOrder.map(({ words, style }) => (words ? textWidth(words, style) : 0));
  const total = widths.reduce((sum, width) => sum + width, 0);
  // A row 600 wide with room for 540 is drawn at 0.9. An empty row has a total of 0, the quotient
  // is Infinity, and the scale stays 1.
  const scale = Math.min(1, place.maxWidth / total);
  pen.save();
  pen.translate(place.x, place.y);
  pen.scale(scale, scale);
  // The origin is the middle of the row, so pieces start half the total to its left: widths of
  // 100, 20 and 80 start at -100, 0 and 20. The widths were measured in the same order as the
  // pieces are drawn, which the index relies on.
  let x = -total / 2;
  inOrder.forEach(({ words, style }, index) => {
    if (words) paintTextAt(pen, words, style, { x, y: 0, anchor: 0 });
    x += widths[index]!;
  });
  pen.restore();
}

const downwards = (top: number, bottom: number, [from, to]: readonly [Color, Color]) =>
  cachedLinearGradient({ x: 0, y: top }, { x: 0, y: bottom }, [
    [0, from],
    [1, to],
  ]);

function paintPaper(pen: Pen, { width, height }: Size, isNight: boolean): void {
  pen.fillStyle = downwards(
    0,
    height,
    isNight ? [0xff16120f, 0xff16120f] : [0xfff6f5f1, 0xffeeece6],
  );
  pen.fillRect(0, 0, width, height);
  if (!isNight) {
    const reach = 1.3 * Math.min(width, height);
    pen.fillStyle = radialGlow({ x: 0.3 * width, y: 0 }, reach, [0x99ffffff, 0x00ffffff]);
    pen.fillRect(0, 0, width, height);
  }
  pen.beginPath();
  // One speck for each 22 square pixels, scattered by remainders instead of chance, so the same
  // size gets the same grain. Speck 20 lies at 463/997 of the width and 758/991 of the height. The
  // moduli share no factor, so places repeat only after 997 * 991 specks.
  for (let speck = 0; speck < Math.round((width * height) / 22); speck++) {
    const x = (((73 * speck) % 997) / 997) * width;
    const y = (((137 * speck) % 991) / 991) * height;
    pen.rect(x, y, 0.5, 0.35);
  }
  pen.fillStyle = isNight ? 'rgb(255 255 255 / 0.008)' : 'rgb(0 0 0 / 0.022)';
  pen.fill();
}

export interface Pad {
  readonly isNight: boolean;
  readonly sheetCount: number;
  readonly scale: number;
}

const dayBand: readonly GradientStop[] = [
  [0, 0xff6d7074],
  [0.3, 0xff5b5e62],
  [0.7, 0xff3a3c3f],
  [1, 0xff2a2b2d],
];
const nightBand: readonly GradientStop[] = [
  [0, 0xff2b2c2e],
  [1, 0xff1c1d1e],
];

/** The binding above the page, and the edges of the leaves below it. */
export function paintPad(
  pen: Pen,
  { width, height }: Size,
  { isNight, sheetCount, scale }: Pad,
): void {
  const bandHeight = 16 * scale;
  pen.fillStyle = downwards(bandHeight, bandHeight + 8 * scale, [0x1f000000, 0x00000000]);
  pen.fillRect(0, bandHeight, width, 8 * scale);

  const stops = isNight ? nightBand : dayBand;
  pen.fillStyle = cachedLinearGradient({ x: 0, y: 0 }, { x: 0, y: bandHeight }, stops);
  pen.fillRect(0, 0, width, bandHeight);
  pen.fillStyle = 'rgb(255 255 255 / 0.025)';
  for (let x = 0; x < width; x += 3 * scale) pen.fillRect(x, 0, 0.5 * scale, bandHeight);
  pen.fillStyle = 'rgb(255 255 255 / 0.16)';
  pen.fillRect(0, 0, width, 0.5 * scale);

  pen.fillStyle = 'rgb(0 0 0 / 0.12)';
  for (let x = 2 * scale; x < width; x += 5 * scale) {
    pen.beginPath();
    pen.arc(x, 18 * scale, 0.55 * scale, 0, 2 * Math.PI);
    pen.fill();
  }
  paintSheets(pen, { width, height }, { isNight, sheetCount, scale });
}

function paintSheets(pen: Pen, { width, height }: Size, { isNight, sheetCount, scale }: Pad): void {
  // Without this the shadow above the stack would be painted even where no leaf is left.
  if (sheetCount === 0) return;
  const thickness = 0.33 * scale;
  // The stack stands on the lower edge and grows upwards: 20 leaves at scale 2 take 20 * 0.66 =
  // 13.2 pixels. The two colours take turns from its top, so that single leaves can be told apart.
  const top = height - thickness * sheetCount;
  pen.fillStyle = downwards(top - 4 * scale, top, [0x00000000, 0x12000000]);
  pen.fillRect(0, top - 4 * scale, width, 4 * scale);
  const [even, odd] = isNight ? ['#3a332d', '#221d19'] : ['#fbfaf7', '#cfccc4'];
  for (let sheet = 0; sheet < sheetCount; sheet++) {
    pen.fillStyle = sheet % 2 === 0 ? even : odd;
    pen.fillRect(0, top + sheet * thickness, width, thickness);
  }
}
