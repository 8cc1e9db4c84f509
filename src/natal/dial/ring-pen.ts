import { clamp } from '#base/numbers.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DialScene } from './birth-dial-frame.ts';
import { pointOn, type Spoke } from './plate-point.ts';

/** Words lie on the plate. */
const flatness = 0.74;

/**
 * Turns the pen along the rings. There is a word for every few days: saving and restoring all that a
 * pen knows around each of them would take most of a frame.
 */
export class RingPen {
  readonly #pen: Pen;
  readonly #scene: DialScene;
  readonly #base: readonly [number, number, number, number, number, number];

  constructor(pen: Pen, scene: DialScene) {
    this.#pen = pen;
    this.#scene = scene;
    const { a, b, c, d, e, f } = pen.getTransform();
    this.#base = [a, b, c, d, e, f];
  }

  /** Puts the origin on a ring, with the x axis along it. */
  turnTo(spoke: Spoke, radius: number, opacity: number): void {
    const { radiusX, radiusY } = this.#scene.layout;
    const { x, y } = pointOn(spoke, radius, this.#scene);
    const along = (-spoke.y * radiusX) / radiusY;
    const down = (spoke.x * radiusY) / radiusX;
    const length = Math.hypot(along, down);
    const [cosine, sine] = [along / length, down / length];
    const [a, b, c, d, e, f] = this.#base;
    this.#pen.globalAlpha = clamp(opacity, 0, 1);
    this.#pen.setTransform(
      a * cosine + c * sine,
      b * cosine + d * sine,
      flatness * (c * cosine - a * sine),
      flatness * (d * cosine - b * sine),
      a * x + c * y + e,
      b * x + d * y + f,
    );
  }

  turnBack(): void {
    this.#pen.globalAlpha = 1;
    this.#pen.setTransform(...this.#base);
  }
}
