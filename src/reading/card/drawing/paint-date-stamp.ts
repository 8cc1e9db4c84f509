/*
 * Draws a round, slightly turned stamp with date, hour and place near the lower right corner of
 * the card. Date and place are broken into lines in every way that waysToBreak offers, each
 * combination is fitted into the inner circle, and the one of greatest worth is painted. Measuring
 * comes first, as the scale and the heights of the rows depend on the whole stack.
 */
import { radiansPerDegree } from '#calendar/angles.ts';
import { cssColor } from '#ui/color/color.ts';
import { paperCardWidth } from '#ui/icons/paper-painters.ts';
import { cinnabarColor } from '#ui/skin/skin-tones.ts';
import { arabicStyleForDirection, inkTextStyle } from '#ui/text/styles.ts';
import { layOutText, type Pen, type TextLayout } from '#ui/text/text-layout.ts';
import type { DateStampWords } from './card-words.ts';
import { stackInCircle, waysToBreak } from './date-stamp.ts';
import type { Box } from './front-layout.ts';

const stampSize = 74;
/**
 * This comes to 31.25, and the text keeps 2 units away from that ring, within 29.25.
 */
const innerRadius = stampSize / 2 - 5.75;
const textRadius = innerRadius - 2;

const dateStampBox = (height: number): Box => ({
  x: paperCardWidth - 34 - stampSize,
  y: height - 38 - stampSize,
  width: stampSize,
  height: stampSize,
});

/** The lines are tried in many ways, so they are measured the quick way. */
const lineOf = (text: string, size: number, weight = 400): TextLayout =>
  layOutText(
    text,
    arabicStyleForDirection(
      inkTextStyle(size, { color: cinnabarColor(), weight, height: 1.3, em: 0.1 }),
      text,
    ),
  );

const smallLine = (text: string): TextLayout => lineOf(text, 10.5);

/**
 * Hours that begin with a Latin letter are set smaller than others, such as those in digits or
 * Chinese characters.
 */
const hourLine = (text: string): TextLayout => lineOf(text, /^[A-Za-z]/.test(text) ? 13 : 15, 700);

/** Letters of this share of their size are read well: for larger ones no text is broken. */
const goodScale = 0.75;

/** Date and place stay whole where they can, and else break where the letters come out largest. */
function arrange({ date, hour, place }: DateStampWords) {
  const hourRow = hourLine(hour);
  const linesOf = (text: string) => waysToBreak(text).map((lines) => lines.map(smallLine));
  // Without a place there is still one way to set it, with no rows. An empty list here would leave
  // no arrangements, and reduce would throw.
  const places = place ? linesOf(place) : [[]];
  const arrangements = linesOf(date).flatMap((dateRows) =>
    places.map((placeRows) => {
      const rows = [...dateRows, hourRow, ...placeRows];
      const stack = stackInCircle(rows, textRadius);
      // Each row costs 0.02, and scale counts only up to 0.75. Three rows at 0.8 are worth 0.69
      // and beat four at 1 with 0.67, but three at 0.6 (0.54) lose to four at 0.7 (0.62).
      return { rows, ...stack, worth: Math.min(stack.scale, goodScale) - 0.02 * rows.length };
    }),
  );
  return arrangements.reduce((best, next) => (next.worth > best.worth ? next : best));
}

function paintRing(pen: Pen, radius: number, opacity: number, lineWidth: number): void {
  pen.strokeStyle = cssColor(cinnabarColor(opacity));
  pen.lineWidth = lineWidth;
  pen.beginPath();
  pen.arc(0, 0, radius, 0, 2 * Math.PI);
  pen.stroke();
}

/** Like a postmark: when and where. */
export function paintDateStamp(pen: Pen, height: number, words: DateStampWords): void {
  const { x, y } = dateStampBox(height);
  pen.save();
  pen.translate(x + stampSize / 2, y + stampSize / 2);
  pen.rotate(-12 * radiansPerDegree);
  paintRing(pen, stampSize / 2 - 0.75, 0.6, 1.5);
  paintRing(pen, innerRadius, 0.35, 0.5);
  const { rows, scale, heights } = arrange(words);
  for (const [index, row] of rows.entries()) {
    pen.save();
    // Moved before scaling, so the heights are in the stamp's own units, from its centre to the
    // middle of each row.
    pen.translate(0, heights[index]!);
    pen.scale(scale, scale);
    row.paint(pen, -row.width / 2, -row.height / 2);
    pen.restore();
  }
  pen.restore();
}
