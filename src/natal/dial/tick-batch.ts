/*
 * Gathers ticks into one path for each look and step of opacity, then strokes every path twice:
 * the glint first, the tick's own look over it. Stroking leaves the paths in place, so a batch can
 * be drawn again at another turn.
 */
import { alphaOf, atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';

export interface TickLook {
  readonly color: Color;
  readonly width: number;
}

const opacitySteps = 12;

interface Turn {
  readonly x: number;
  readonly y: number;
  readonly radians: number;
}

const unturned: Turn = { x: 0, y: 0, radians: 0 };

/** Hundreds of short lines, drawn together where they look alike. */
export class TickBatch {
  readonly #paths = new Map<TickLook, Map<number, Path2D>>();

  add(look: TickLook, opacity: number, x1: number, y1: number, x2: number, y2: number): void {
    // Rounding keeps the paths few: 0.42 becomes step 5 of 12. Below half a step, such as 0.04, a
    // tick is dropped.
    const step = Math.round(opacity * opacitySteps);
    if (step === 0) return;
    const paths = this.#paths.get(look) ?? new Map<number, Path2D>();
    this.#paths.set(look, paths);
    const path = paths.get(step) ?? new Path2D();
    paths.set(step, path);
    path.moveTo(x1, y1);
    path.lineTo(x2, y2);
  }

  /** Each tick lies on a finer line that catches the light. */
  stroke(pen: Pen, glint: TickLook, { x, y, radians }: Turn = unturned): void {
    pen.translate(x, y);
    pen.rotate(radians);
    for (const [look, paths] of this.#paths)
      for (const [step, path] of paths) {
        strokeAs(pen, path, glint, step / opacitySteps);
        strokeAs(pen, path, look, step / opacitySteps);
      }
    // Undone in reverse order, since turning back after moving back would leave the origin
    // elsewhere.
    pen.rotate(-radians);
    pen.translate(-x, -y);
  }
}

function strokeAs(pen: Pen, path: Path2D, { color, width }: TickLook, opacity: number): void {
  // The opacity multiplies the alpha that the color already has.
  pen.strokeStyle = cssColor(atOpacity(color, alphaOf(color) * opacity));
  pen.lineWidth = width;
  pen.stroke(path);
}
