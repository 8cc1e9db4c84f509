/*
 * Paints the ground beneath a ring from the widest layer to the finest: an ink glow that reaches
 * past the ring, a denser core, speckles and a thin circle.
 */
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { scatterSpeckles, softDot, softGlow } from '../figure-brush.ts';
import type { FigureStyle } from '../figure-style.ts';
import { circlePath, type Point } from '../paths.ts';

const black: Color = 0xff000000;

/** The ground on which a ring and the motif within it lie. */
export function paintRingBackdrop(
  pen: Pen,
  [x, y]: Point,
  { radius, style }: { readonly radius: number; readonly style: FigureStyle },
): void {
  const { inkColor, inkOpacity, onLightPaper } = style;
  const reach = 1.35 * radius;
  softGlow(pen, inkColor, [x, y], { radiusX: reach, radiusY: reach, opacity: 0.9 * inkOpacity });
  // On light paper the ink itself darkens the middle; otherwise black does, at a fixed opacity
  // that ignores inkOpacity.
  const core = onLightPaper ? inkColor : black;
  const opacity = onLightPaper ? 0.6 * inkOpacity : 0.22;
  softDot(pen, core, [x, y], { radius: 0.62 * radius, opacity });
  // The square around the ring, so speckles are scattered relative to its top left corner.
  const around = { left: x - radius, top: y - radius, width: 2 * radius, height: 2 * radius };
  scatterSpeckles(pen, around, { count: 140, seed: 9, color: inkColor, opacity: 0.14 });
  pen.lineWidth = 1;
  pen.strokeStyle = cssColor(atOpacity(inkColor, 0.18));
  pen.stroke(circlePath([x, y], 0.6 * radius));
}
