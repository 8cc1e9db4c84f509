/*
 * Paints the Sun's yearly course as a curve over a dashed equator, with three labels and a row of
 * ticks for the solar terms, and in a separate call the Sun itself. Both entry points first cut
 * the given size down to the same chart area, and the x and y of curve, ticks and dot come from
 * the helpers of sun-curve.ts, which keeps them in line with each other. Labels are laid out in
 * several shapes here, and placeLabel chooses the one that fits.
 */
import { solarTerms } from '#calendar/solar-terms.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { skinTones } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { layOutParagraph, type Paragraph, paintParagraph } from '#ui/text/paragraph.ts';
import { appTextStyle, serifTextStyle, type TextStyle } from '#ui/text/styles.ts';
import { layOutText, type Pen } from '#ui/text/text-layout.ts';
import { softDot } from '../figure-brush.ts';
import { circlePath, closedPath, linePath, polylinePath } from '../paths.ts';
import { placeLabel } from './place-label.ts';
import {
  amplitude,
  declinationY,
  equatorY,
  sideMargin,
  stripX,
  sunCurve,
  wholeYear,
} from './sun-curve.ts';

export interface DeclinationStripInput {
  readonly skin: Skin;
  readonly sunLongitude: number;
  readonly termIndex: number;
  readonly labels: Readonly<Record<'equator' | 'daysLonger' | 'nightsLonger', string>>;
  readonly language: AppLanguage;
  readonly textScale: number;
}

/**
 * The size at a text scale of 1. It is used both for drawing the names and for the room they take
 * from the chart, so the two change together.
 */
const termNameSize = 9;

/** What the names of the terms need beyond their usual size is taken from the chart. */
const chartIn = ({ width, height }: Size, { textScale }: DeclinationStripInput): Size => ({
  width,
  height: height - termNameSize * (textScale - 1),
});

/** The year of the Sun: its height over the equator, and the terms below. */
export function paintDeclinationStrip(
  pen: Pen,
  { width, height }: Size,
  input: DeclinationStripInput,
): void {
  // With a text scale of 2 and a height of 200 the chart is 191 high: the ticks and the names move
  // up by the 9 that the names have grown.
  const chart = chartIn({ width, height }, input);
  drawCurve(pen, chart, input);
  drawLabels(pen, chart, input);
  drawTerms(pen, chart, input);
}

function drawCurve(pen: Pen, size: Size, { skin }: DeclinationStripInput): void {
  const { light, dividerColor } = skinTones(skin);
  const equator = equatorY(size.height);
  const end = size.width - sideMargin;
  pen.lineCap = 'butt';
  pen.lineWidth = 1;
  pen.strokeStyle = cssColor(dividerColor);
  // Dashes of 3 with gaps of 4. The last one is cut at the margin: for a width of 320 the end is
  // 304, and the dash that starts at 303 is 1 long.
  for (let x = sideMargin; x < end; x += 7)
    pen.stroke(linePath([x, equator], [Math.min(x + 3, end), equator]));

  // The half of the year with the Sun above the equator. The declination is 0 at both 0 and 180
  // degrees, so the edge that closes the path runs along the equator and the fill needs no extra
  // corners.
  const [start, ...summer] = sunCurve([0, 180], size);
  pen.fillStyle = cssColor(atOpacity(skin.accent, light ? 0.08 : 0.12));
  pen.fill(closedPath(start!, ...summer.map((point) => [point])));

  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  pen.lineWidth = 1.4;
  pen.strokeStyle = cssColor(atOpacity(skin.accent, 0.7));
  // The range ends at 675 and not at 315, and stripX gives that end the fraction 1. Wrapped to 0,
  // the last point would draw a line back across the whole strip.
  pen.stroke(polylinePath(sunCurve(wholeYear, size)));
}

/** The text on one line and, unless it is a single word, on two. */
function shapesOf(text: string, style: TextStyle, textScale: number): readonly Paragraph[] {
  const lineOf = (words: string) => layOutParagraph({ text: words, style }, { textScale });
  const line = lineOf(text);
  const words = text.split(/\s+/);
  if (words.length === 1) return [line];
  // The broken text is at least 0.64 of the single line wide, and no narrower than its widest
  // word, so no word has to be split. A line of 100 with a widest word of 50 gives 64; with a
  // widest word of 70 it gives 70.
  const width = Math.max(0.64 * line.width, ...words.map((word) => lineOf(word).width));
  return [line, layOutParagraph({ text, style }, { textScale, width, align: 'center' })];
}

function drawLabels(pen: Pen, size: Size, input: DeclinationStripInput): void {
  const { labels, language, textScale } = input;
  const color = skinTones(input.skin).mutedTextColor;
  const style = appTextStyle(color, { language, size: 9.5, height: 1.1, letterSpacing: 0 });
  const equator = equatorY(size.height);
  const reach = amplitude(size.height);

  const draw = (
    text: string,
    wish: Omit<Parameters<typeof placeLabel<Paragraph>>[1], 'shapes'>,
  ): void => {
    // Without a place, even after shrinking to about 0.4, the label is left out rather than drawn
    // across the curve.
    const place = placeLabel(size, { ...wish, shapes: shapesOf(text, style, textScale) });
    if (!place) return;
    pen.save();
    // The place is in chart units and the shape is still at full size, so the move comes before
    // the scaling; the other way round the offset would shrink too.
    pen.translate(place.x, place.top);
    pen.scale(place.scale, place.scale);
    paintParagraph(pen, place.shape, { x: 0, y: 0 });
    pen.restore();
  };
  /** Under the crest or over the trough, nearer to the equator where that is roomier. */
  const inside = (side: -1 | 1) => (height: number) =>
    [0.45 * reach, 3 + height / 2].map((distance) => equator + side * distance);

  draw(labels.equator, {
    anchor: 0,
    x: sideMargin + 2,
    // The height passed in is already scaled, so the lower edge stays 3 above the equator however
    // small the label gets.
    levels: (height) => [equator - 3 - height / 2],
  });
  // The label is centred on the crest at 90 degrees, the next one on the trough at 270: x is 124
  // and 268 for a width of 320. The side is -1 for above, since y grows downwards.
  draw(labels.daysLonger, { anchor: 0.5, x: stripX(90, size.width), levels: inside(-1) });
  draw(labels.nightsLonger, { anchor: 0.5, x: stripX(270, size.width), levels: inside(1) });
}

function drawTerms(pen: Pen, { width, height }: Size, input: DeclinationStripInput): void {
  const { skin, termIndex, textScale } = input;
  const { faintTextColor } = skinTones(skin);
  pen.lineCap = 'round';
  solarTerms.forEach(({ name, longitude }, index) => {
    const x = stripX(longitude, width);
    const isCardinal = longitude % 90 === 0;
    pen.lineWidth = isCardinal ? 1 : 0.75;
    pen.strokeStyle = cssColor(atOpacity(skin.accent, isCardinal ? 0.5 : 0.22));
    // Ticks stand on a common foot 14 above the lower edge of the chart, 8 long at the equinoxes
    // and solstices and 4 long elsewhere.
    pen.stroke(linePath([x, height - 14], [x, height - (isCardinal ? 22 : 18)]));
    if (!isCardinal) return;
    // Terms between the cardinal ones have returned by now, so while termIndex points to one of
    // those, no name is bright.
    const color = index === termIndex ? skin.accentBright : faintTextColor;
    const style = serifTextStyle(color, { size: termNameSize * textScale, height: 1 });
    const text = layOutText(name, style);
    text.paint(pen, x - text.width / 2, height - 12);
  });
}

/** Where it stands now, for a sheet of its own: it appears last. */
export function paintSunOnStrip(pen: Pen, size: Size, input: DeclinationStripInput): void {
  const { skin, sunLongitude } = input;
  // The same reduction as for the chart; with the full height the dot would leave the curve as
  // soon as the text scale differs from 1.
  const { width, height } = chartIn(size, input);
  const sun = [stripX(sunLongitude, width), declinationY(sunLongitude, height)] as const;
  // The soft glow goes first, so that the solid dot stays crisp on top of it.
  softDot(pen, skin.accentBright, sun, { radius: 20, opacity: 0.55 });
  pen.fillStyle = cssColor(skin.accentBright);
  pen.fill(circlePath(sun, 3.5));
}
