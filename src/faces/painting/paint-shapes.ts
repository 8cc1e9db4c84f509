/*
 * Small helpers that set the pen's fill colour and fill a rectangle or a dot; the colour stays on
 * the pen afterwards.
 */
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';

/** Fills what lies between two corners. */
export function fillBetween(
  pen: Pen,
  [left, top, right, bottom]: readonly [left: number, top: number, right: number, bottom: number],
  color: Color,
  opacity?: number,
): void {
  // Compared with undefined, so an opacity of 0 counts as given.
  pen.fillStyle = cssColor(opacity === undefined ? color : atOpacity(color, opacity));
  // Corners become a size: [10, 20, 110, 50] fills 100 by 30.
  pen.fillRect(left, top, right - left, bottom - top);
}

export function fillDot(pen: Pen, x: number, y: number, radius: number, color: Color): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fillStyle = cssColor(color);
  pen.fill();
}
