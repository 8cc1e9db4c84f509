/*
 * Draws the circles, ticks, filled bands and rings of text that make up a dial. Radii and letter
 * sizes come in design units and are multiplied by one factor, while line widths reach the pen
 * unscaled. Ticks and labels get their places from the same function, so with equal count and
 * rotation they fit together. No method relies on an earlier one; the order of calls decides only
 * what lies on top.
 */
import type { Color } from '#ui/color/color.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintTextAt } from './paint-words.ts';

interface Point {
  readonly x: number;
  readonly y: number;
}

const turn = 2 * Math.PI;

/** Angles begin at the top and grow clockwise. */
export const pointOnCircle = ({ x, y }: Point, radius: number, radians: number): Point => ({
  x: x + radius * Math.sin(radians),
  y: y - radius * Math.cos(radians),
});

interface RingLabels {
  readonly labels: readonly string[];
  readonly radius: number;
  readonly size: number;
  readonly color: Color;
  /** The present one, and its colour. */
  readonly highlight?: { readonly index: number; readonly color: Color };
  /**
   * In radians, clockwise: how far the first label stands from the top.
   */
  readonly rotation: number;
  /** Signs that stand upright wherever they are. */
  readonly isUpright: boolean;
}

interface TurnedTicks {
  readonly count: number;
  readonly outer: number;
  readonly inner: number;
  readonly opacity: number;
  readonly rotation: number;
}

/** Draws the rings of a dial, in units of its design. */
export class DialRings {
  readonly #pen: Pen;
  readonly #canvas: Size;
  readonly #centre: Point;
  readonly #unit: number;
  readonly #accent: Color;

  constructor(
    pen: Pen,
    {
      canvas,
      centre,
      unit,
      accent,
    }: {
      readonly canvas: Size;
      readonly centre: Point;
      readonly unit: number;
      /**
       * The colour of circles and ticks; bands and labels bring their own.
       */
      readonly accent: Color;
    },
  ) {
    this.#pen = pen;
    this.#canvas = canvas;
    this.#centre = centre;
    this.#unit = unit;
    this.#accent = accent;
  }

  circle(radius: number, width: number, opacity: number): void {
    const { x, y } = this.#centre;
    this.#pen.beginPath();
    this.#pen.arc(x, y, radius * this.#unit, 0, turn);
    this.#stroke(width, opacity);
  }

  /** Half a step off the labels. */
  ticks({ count, outer, inner, opacity, rotation }: TurnedTicks): void {
    // All ticks go into one path and are stroked once.
    this.#pen.beginPath();
    for (let tick = 0; tick < count; tick++) {
      // With 12 ticks and no rotation the first stands at 15°, halfway between labels at 0° and
      // 30°.
      const radians = rotation + ((tick + 0.5) * turn) / count;
      const from = pointOnCircle(this.#centre, outer * this.#unit, radians);
      const to = pointOnCircle(this.#centre, inner * this.#unit, radians);
      this.#pen.moveTo(from.x, from.y);
      this.#pen.lineTo(to.x, to.y);
    }
    this.#stroke(0.6, opacity);
  }

  band(outer: number, inner: number, color: Color): void {
    const { x, y } = this.#centre;
    this.#pen.beginPath();
    this.#pen.arc(x, y, outer * this.#unit, 0, turn);
    // With the even-odd rule the inner circle becomes a hole. Both arcs begin and end at angle 0,
    // so the line that joins them encloses no area.
    this.#pen.arc(x, y, inner * this.#unit, 0, turn);
    this.#pen.fillStyle = cssColor(color);
    this.#pen.fill('evenodd');
  }

  labels({ labels, radius, size, color, highlight, rotation, isUpright }: RingLabels): void {
    const { width, height } = this.#canvas;
    labels.forEach((label, place) => {
      // Labels share the circle evenly: of 12 without rotation, number 3 stands at 90°, to the
      // right of the centre.
      const radians = rotation + (place * turn) / labels.length;
      const { x, y } = pointOnCircle(this.#centre, radius * this.#unit, radians);
      // Skips only this label. The margin of 60 keeps those whose middle is just off the canvas
      // but whose letters may still reach into it.
      if (x < -60 || x > width + 60 || y < -60 || y > height + 60) return;
      const shown = place === highlight?.index ? highlight.color : color;
      this.#pen.save();
      this.#pen.translate(x, y);
      // Turned by its own angle, a label has its foot towards the centre, so the one at the bottom
      // stands on its head.
      if (!isUpright) this.#pen.rotate(radians);
      paintTextAt(this.#pen, label, kaitiTextStyle(shown, size * this.#unit), { x: 0, y: 0 });
      this.#pen.restore();
    });
  }

  #stroke(width: number, opacity: number): void {
    this.#pen.lineWidth = width;
    this.#pen.strokeStyle = cssColor(atOpacity(this.#accent, opacity));
    this.#pen.stroke();
  }
}
