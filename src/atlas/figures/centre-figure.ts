/*
 * Paints glow, grid, marks and light around the middle of the box, in that order, because later
 * paint covers earlier paint. Everything is measured from the shorter side, so the grid stays
 * square in a wide box. The brush supplies places, colours and the last dot, while the lines go
 * straight to the pen.
 */
import { type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { FigureBrush, softDot, softGlow } from './figure-brush.ts';
import type { FigureStyle } from './figure-style.ts';
import { curvePath } from './paths.ts';

const gold: Color = 0xffe0b84c;

/** The nine palaces with their lit middle, for the star that has no trigram. */
export function paintCentreFigure(pen: Pen, { width, height }: Size, style: FigureStyle): void {
  const brush = new FigureBrush(pen, { left: 0, top: 0, width, height }, style);
  const [x, y] = brush.at(0.5, 0.5);
  const half = 0.46 * Math.min(width, height);
  const cell = (2 * half) / 3;
  const glow = { radiusX: 1.3 * half, radiusY: 1.3 * half };
  softGlow(pen, gold, [x, y], { ...glow, opacity: style.onLightPaper ? 0.18 : 0.22 });

  const grid = new Path2D();
  // In a box of 100 by 100, half is 46 and cell 30.67, so the lines fall at -46, -15.33, 15.33 and
  // 46 from the middle.
  for (const line of [0, 1, 2, 3]) {
    const place = line * cell - half;
    grid.moveTo(x - half, y + place);
    grid.lineTo(x + half, y + place);
    grid.moveTo(x + place, y - half);
    grid.lineTo(x + place, y + half);
  }
  pen.lineCap = 'butt';
  pen.lineJoin = 'miter';
  pen.lineWidth = 1;
  pen.strokeStyle = brush.ink(0.55);
  pen.stroke(grid);
  pen.lineWidth = 2;
  pen.strokeStyle = brush.light(0.9);
  pen.strokeRect(x - cell / 2, y - cell / 2, cell, cell);

  pen.lineWidth = 1.2;
  pen.strokeStyle = brush.ink(0.7);
  for (const row of [0, 1, 2]) {
    // The three strokes shorten downwards, reaching 0.32, 0.28 and 0.24 of a cell to each side.
    const reach = cell * (0.32 - 0.04 * row);
    const level = y + (row - 1) * 0.18 * cell;
    const bow = curvePath(
      [x - reach, level],
      [
        [x, level - 3],
        [x + reach, level],
      ],
    );
    pen.stroke(bow);
  }
  softDot(pen, style.lightColor, [x, y], { radius: cell / 2, opacity: 0.5 });
  brush.dot([x, y], 2.4, cssColor(style.lightColor));
}
