/*
 * Draws a tinted square with an outer border and a thin inner line, then sets the text into it.
 * Sizes and distances derive from the side, so the seal scales as a whole. Text with a Han
 * character anywhere is stacked glyph by glyph; other text, empty text included, goes on one line.
 */
import { clamp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintTextAt } from '../painting/paint-words.ts';

interface SealPlace {
  readonly left: number;
  readonly top: number;
  readonly side: number;
}

const hasHan = (text: string): boolean => /[\u3400-\u9fff]/.test(text);

/** A square seal. Chinese names stand in it from top to bottom, others on one line. */
export function paintSeal(
  pen: Pen,
  text: string,
  color: Color,
  { left, top, side }: SealPlace,
): void {
  const border = clamp(0.032 * side, 1.2, 3.2);
  const frame = (inset: number, radius: number) => {
    pen.beginPath();
    pen.roundRect(left + inset, top + inset, side - 2 * inset, side - 2 * inset, radius);
  };
  const radius = 0.05 * side;
  frame(0, radius);
  pen.fillStyle = cssColor(atOpacity(color, 0.06));
  pen.fill();
  // A stroke lies half on each side of its path, so the path moves in by half the border to keep
  // the outer edge on the square.
  frame(border / 2, radius);
  pen.lineWidth = border;
  pen.strokeStyle = cssColor(color);
  pen.stroke();
  frame(0.085 * side, radius / 2);
  pen.lineWidth = side >= 64 ? 0.9 : 0.6;
  pen.strokeStyle = cssColor(atOpacity(color, 0.5));
  pen.stroke();

  const [x, middle, room] = [left + side / 2, top + side / 2, 0.78 * side];
  if (!hasHan(text)) {
    const style = kaitiTextStyle(color, 0.3 * side, 0.012 * side);
    paintTextAt(pen, text, style, { x, y: middle, maxWidth: room });
    return;
  }
  const glyphs = [...text];
  const gap = 0.03 * side;
  // A longer name than that of a seal still has to stay inside.
  const most = (room - (glyphs.length - 1) * gap) / glyphs.length;
  // For a side of 100, two glyphs get 32 each, while four get (78 - 9) / 4 = 17.25 and just fill
  // the 78 of room.
  const size = glyphs.length === 1 ? 0.5 * side : Math.min(0.32 * side, most);
  const step = size + gap;
  glyphs.forEach((glyph, place) => {
    const y = middle + (place - (glyphs.length - 1) / 2) * step;
    paintTextAt(pen, glyph, kaitiTextStyle(color, size), { x, y });
  });
}
