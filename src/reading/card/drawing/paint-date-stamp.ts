import { cssColor } from '#ui/color/color.ts';
import { paperCardWidth } from '#ui/icons/paper-painters.ts';
import { cinnabarColor } from '#ui/skin/skin-tones.ts';
import { layOutParagraph, type Paragraph, paintParagraph } from '#ui/text/paragraph.ts';
import { inkTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DateStampWords } from './card-words.ts';
import { stackInCircle, waysToBreak } from './date-stamp.ts';
import type { Box } from './front-layout.ts';

const stampSize = 74;
const innerRadius = stampSize / 2 - 5.75;
const textRadius = innerRadius - 2;

const dateStampBox = (height: number): Box => ({
  x: paperCardWidth - 34 - stampSize,
  y: height - 38 - stampSize,
  width: stampSize,
  height: stampSize,
});

const smallLine = (text: string): Paragraph =>
  layOutParagraph({
    text,
    style: inkTextStyle(10.5, { color: cinnabarColor(), height: 1.3, em: 0.1 }),
  });

const hourLine = (text: string): Paragraph =>
  layOutParagraph({
    text,
    style: inkTextStyle(/^[A-Za-z]/.test(text) ? 13 : 15, {
      color: cinnabarColor(),
      weight: 700,
      height: 1.3,
      em: 0.1,
    }),
  });

/** A further line has to be worth it. */
const linePrice = 0.02;

/** Date and place break where the letters come out largest. */
function arrange({ date, hour, place }: DateStampWords) {
  const hourRow = hourLine(hour);
  const arrangements = waysToBreak(date).flatMap((dateLines) =>
    (place ? waysToBreak(place) : [[]]).map((placeLines) => {
      const rows = [...dateLines.map(smallLine), hourRow, ...placeLines.map(smallLine)];
      const stack = stackInCircle(rows, textRadius);
      return { rows, ...stack, worth: stack.scale - linePrice * rows.length };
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
  pen.rotate((-12 * Math.PI) / 180);
  paintRing(pen, stampSize / 2 - 0.75, 0.6, 1.5);
  paintRing(pen, innerRadius, 0.35, 0.5);
  const { rows, scale, heights } = arrange(words);
  for (const [index, row] of rows.entries()) {
    pen.save();
    pen.translate(0, heights[index]!);
    pen.scale(scale, scale);
    paintParagraph(pen, row, { x: -row.width / 2, y: -row.height / 2 });
    pen.restore();
  }
  pen.restore();
}
