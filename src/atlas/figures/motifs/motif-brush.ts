import type { Pen } from '#ui/text/text-layout.ts';
import { type Box, FigureBrush, type Paint } from '../figure-brush.ts';
import type { FigureStyle } from '../figure-style.ts';
import type { Point } from '../paths.ts';

interface MotifOptions {
  readonly box: Box;
  readonly style: FigureStyle;
  readonly lineWidth: number;
  readonly paint: Paint;
  /** Outlines alone, for an echo or a second line along the first. */
  readonly outlinesOnly?: boolean;
}

/** Draws with lines of one width, a wash inside some of them, and dots of light. */
export class MotifBrush extends FigureBrush {
  readonly lineWidth: number;
  readonly #paint: Paint;
  readonly #wash: string | undefined;

  constructor(pen: Pen, { box, style, lineWidth, paint, outlinesOnly = false }: MotifOptions) {
    super(pen, box, style);
    this.lineWidth = lineWidth;
    this.#paint = paint;
    this.#wash = outlinesOnly ? undefined : this.light(0.5 * style.lightOpacity);
  }

  get centreX(): number {
    return this.x(0.5);
  }

  line(path: Path2D): void {
    this.stroke(path, this.lineWidth, this.#paint);
  }

  wash(path: Path2D): void {
    if (this.#wash) this.fill(path, this.#wash);
  }

  shape(path: Path2D): void {
    this.line(path);
    this.wash(path);
  }

  lightPoint(centre: Point, radius: number): void {
    this.dot(centre, radius, this.light(1));
  }

  /** Draws around the point, turned by an angle in radians. */
  turned([x, y]: Point, angle: number, draw: () => void): void {
    this.pen.save();
    this.pen.translate(x, y);
    this.pen.rotate(angle);
    draw();
    this.pen.restore();
  }
}
