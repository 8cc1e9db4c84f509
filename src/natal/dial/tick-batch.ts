import { alphaOf, atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';

export interface TickLook {
  readonly color: Color;
  readonly width: number;
}

const opacitySteps = 12;

/** Hundreds of short lines, drawn together where they look alike. */
export class TickBatch {
  readonly #lines = new Map<TickLook, number[][]>();

  add(look: TickLook, opacity: number, x1: number, y1: number, x2: number, y2: number): void {
    let steps = this.#lines.get(look);
    if (!steps) {
      steps = Array.from({ length: opacitySteps + 1 }, () => []);
      this.#lines.set(look, steps);
    }
    steps[Math.round(opacity * opacitySteps)]!.push(x1, y1, x2, y2);
  }

  /** Each tick has an edge beside it that catches the light. */
  stroke(pen: Pen, edge: TickLook): void {
    for (const [look, steps] of this.#lines) {
      steps.forEach((lines, step) => {
        if (step === 0 || lines.length === 0) return;
        pen.beginPath();
        for (let at = 0; at < lines.length; at += 4) {
          pen.moveTo(lines[at]!, lines[at + 1]!);
          pen.lineTo(lines[at + 2]!, lines[at + 3]!);
        }
        const opacity = step / opacitySteps;
        pen.translate(0.5, 0);
        strokeAs(pen, edge, opacity);
        pen.translate(-0.5, 0);
        strokeAs(pen, look, opacity);
      });
    }
  }
}

function strokeAs(pen: Pen, { color, width }: TickLook, opacity: number): void {
  pen.strokeStyle = cssColor(atOpacity(color, alphaOf(color) * opacity));
  pen.lineWidth = width;
  pen.stroke();
}
