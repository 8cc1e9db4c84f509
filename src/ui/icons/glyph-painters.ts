import type { Size } from '../layout/device-layout.ts';

type Pen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** The lines of a note pad, one each `spacing` pixels. */
export function paintRuledLines(
  pen: Pen,
  { width, height }: Size,
  { color, spacing }: { readonly color: string; readonly spacing: number },
): void {
  pen.fillStyle = color;
  for (let y = spacing - 1; y < height + 0.5; y += spacing) pen.fillRect(0, y, width, 1);
}

/** A thin arrow to the right. */
function paintTwoToneArrow(
  pen: Pen,
  { width, height }: Size,
  { line, head }: { readonly line: string; readonly head: string },
): void {
  const middle = height / 2;
  pen.fillStyle = line;
  pen.fillRect(0, middle - 0.5, width, 1);
  pen.fillStyle = head;
  pen.beginPath();
  pen.moveTo(width - 5, middle - 3.5);
  pen.lineTo(width, middle);
  pen.lineTo(width - 5, middle + 3.5);
  pen.fill();
}

export const paintHairArrow = (pen: Pen, size: Size): void =>
  paintTwoToneArrow(pen, size, { line: 'rgb(184 155 91 / 0.6)', head: 'rgb(184 155 91 / 0.8)' });

/** Only the blurred light of what is drawn: the drawing itself lies out of sight. */
function paintGlow(pen: Pen, color: string, blurPixels: number, draw: () => void): void {
  const { a: scale } = pen.getTransform();
  const away = 10_000;
  pen.save();
  pen.shadowColor = color;
  pen.shadowBlur = 2 * blurPixels * scale;
  pen.shadowOffsetX = away * scale;
  pen.translate(-away, 0);
  draw();
  pen.restore();
}

/** The way back from a sky, in a glow that keeps it readable over any colour. */
export function paintGlowChevron(
  pen: Pen,
  { width }: Size,
  { ink, glow }: { readonly ink: string; readonly glow: string },
): void {
  const unit = width / 14;
  const trace = () => {
    pen.beginPath();
    pen.moveTo(9 * unit, 2 * unit);
    pen.lineTo(4 * unit, 7 * unit);
    pen.lineTo(9 * unit, 12 * unit);
  };
  paintGlow(pen, glow, 4, () => {
    pen.lineWidth = 4;
    trace();
    pen.stroke();
  });
  pen.strokeStyle = ink;
  pen.lineWidth = 2;
  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  trace();
  pen.stroke();
}

export function paintEnvelope(pen: Pen, { width, height }: Size, color: string): void {
  pen.strokeStyle = color;
  pen.lineWidth = 1.5;
  pen.lineJoin = 'round';
  pen.beginPath();
  pen.roundRect(5, 17, width - 10, height - 34, 6);
  pen.moveTo(6, 20);
  pen.lineTo(width / 2, 40);
  pen.lineTo(width - 6, 20);
  pen.moveTo(6, height - 20);
  pen.lineTo(27, 35);
  pen.moveTo(width - 6, height - 20);
  pen.lineTo(width - 27, 35);
  pen.stroke();
}

/** Marks the place of something that doesn't exist yet. */
export function paintDashedPlaceholder(pen: Pen, { width, height }: Size, color: string): void {
  pen.save();
  pen.strokeStyle = color;
  pen.lineWidth = 1;
  pen.setLineDash([4, 3]);
  pen.beginPath();
  pen.roundRect(0.5, 0.5, width - 1, height - 1, 0.05 * width);
  pen.stroke();
  pen.restore();
}
