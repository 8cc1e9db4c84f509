/*
 * Paints one slip onto a canvas: the paper first, as a filled rounded rectangle, then the marks in
 * list order, so a later mark lies over an earlier one. All lengths are in the slip's own pixels;
 * a caller that wants a finer picture scales the pen beforehand.
 */
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { type SlipMark, slipRadius } from './slip-marks.ts';

/** Draws on a canvas what `SlipPicture` shows on the page. */
export function paintSlip(
  pen: Pen,
  { width, height }: Size,
  { paper, marks }: { readonly paper: string; readonly marks: readonly SlipMark[] },
): void {
  pen.fillStyle = paper;
  pen.beginPath();
  pen.roundRect(0, 0, width, height, slipRadius);
  pen.fill();
  pen.textAlign = 'center';
  pen.textBaseline = 'alphabetic';
  pen.direction = 'ltr';
  for (const mark of marks) {
    pen.fillStyle = mark.color;
    pen.strokeStyle = mark.color;
    pen.beginPath();
    switch (mark.kind) {
      case 'border': {
        // A stroke lies half on each side of its path. A border 1.5 wide therefore runs 0.75
        // inside the edge with a corner radius of 2.25, and its outer side meets the paper's edge.
        const inset = mark.width / 2;
        pen.lineWidth = mark.width;
        pen.roundRect(inset, inset, width - mark.width, height - mark.width, slipRadius - inset);
        pen.stroke();
        break;
      }
      case 'circle':
        pen.lineWidth = 1;
        pen.arc(mark.x, mark.y, mark.radius - (mark.isFilled ? 0 : 0.5), 0, 2 * Math.PI);
        if (mark.isFilled) pen.fill();
        else pen.stroke();
        break;
      case 'text': {
        const { lines, top, lineHeight, size, spacing } = mark;
        pen.font = `${mark.weight} ${size}px ${mark.families}`;
        pen.letterSpacing = `${spacing}px`;
        const font = pen.measureText('');
        // Centres the font's box in the line, so the font must be set before measuring. With a
        // line of 24, ascent 18 and descent 6, the baseline is at 18.
        const baseline =
          (lineHeight + font.fontBoundingBoxAscent - font.fontBoundingBoxDescent) / 2;
        // The space behind the last letter belongs to nobody.
        for (const [place, line] of lines.entries())
          pen.fillText(line, width / 2 + spacing / 2, top + place * lineHeight + baseline);
        break;
      }
    }
  }
}
