import { type Color, cssColor } from '#ui/color/color.ts';
import { moonLitPath } from '#ui/sky/moon.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillDot } from './paint-shapes.ts';

interface MoonDisc {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly elongationDegrees: number;
  readonly dark: Color;
  readonly lit: Color;
}

export function paintMoonDisc(pen: Pen, moon: MoonDisc): void {
  const { x, y, radius, elongationDegrees, dark, lit } = moon;
  fillDot(pen, x, y, radius, dark);
  pen.fillStyle = cssColor(lit);
  pen.fill(moonLitPath({ x, y, radius, phase: elongationDegrees / 360 }));
}
