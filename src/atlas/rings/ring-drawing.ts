import { cosDeg, sinDeg } from '#calendar/angles.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { RingPose } from './ring-pose.ts';

/** The pointer of the rings that are 300 units wide. */
export const outerPointer = { from: 151.6, to: 146, width: 8 };

/** What a ring's letters are set from. */
export interface RingLook {
  readonly skin: Skin;
  readonly language: AppLanguage;
  /** The length of a ring unit in logical pixels, and how sharp these are. */
  readonly unit: number;
  readonly pixelRatio: number;
}

/** Draws a ring around the origin, in ring units. It keeps the letters that it stamps. */
export interface RingPainter<Shown> {
  paint(pen: Pen, pose: RingPose, shown: Shown): void;
  /** Lets the letters go. */
  close(): void;
}

/** Where a point of a circle around the origin lies; degrees run clockwise from the top. */
export const xOn = (radius: number, degrees: number): number => radius * sinDeg(degrees);
export const yOn = (radius: number, degrees: number): number => -radius * cosDeg(degrees);

/**
 * Moves the origin from the centre to a point of a circle, turns the pen there and lets it draw at
 * a scale.
 */
export function moveOnto(
  pen: Pen,
  { a, b, c, d, e, f }: DOMMatrix,
  radius: number,
  degrees: number,
  turn: number,
  scale: number,
): void {
  const [x, y] = [xOn(radius, degrees), yOn(radius, degrees)];
  const [cosine, sine] = [scale * cosDeg(turn), scale * sinDeg(turn)];
  pen.setTransform(
    a * cosine + c * sine,
    b * cosine + d * sine,
    c * cosine - a * sine,
    d * cosine - b * sine,
    a * x + c * y + e,
    b * x + d * y + f,
  );
}

/** Lines and areas of one look become one path, which draws much faster than each alone. */
export class PathsByLook {
  readonly #strokes = new Map<string, { path: Path2D; color: Color; width: number }>();
  readonly #fills = new Map<Color, Path2D>();

  line(color: Color, width: number): Path2D {
    const key = `${color}|${width}`;
    let stroke = this.#strokes.get(key);
    if (!stroke) {
      stroke = { path: new Path2D(), color, width };
      this.#strokes.set(key, stroke);
    }
    return stroke.path;
  }

  area(color: Color): Path2D {
    let path = this.#fills.get(color);
    if (!path) {
      path = new Path2D();
      this.#fills.set(color, path);
    }
    return path;
  }

  draw(pen: Pen): void {
    for (const [color, path] of this.#fills) {
      pen.fillStyle = cssColor(color);
      pen.fill(path);
    }
    for (const { path, color, width } of this.#strokes.values()) {
      pen.strokeStyle = cssColor(color);
      pen.lineWidth = width;
      pen.stroke(path);
    }
  }
}

export function strokeCircle(pen: Pen, radius: number, color: Color, width: number): void {
  pen.beginPath();
  pen.arc(0, 0, radius, 0, 2 * Math.PI);
  pen.strokeStyle = cssColor(color);
  pen.lineWidth = width;
  pen.stroke();
}

/** A soft disc around a point, from an opacity down to nothing. */
export function paintGlow(
  pen: Pen,
  x: number,
  y: number,
  radius: number,
  color: Color,
  opacity: number,
): void {
  const gradient = pen.createRadialGradient(x, y, 0, x, y, radius);
  gradient.addColorStop(0, cssColor(atOpacity(color, opacity)));
  gradient.addColorStop(1, cssColor(atOpacity(color, 0)));
  pen.fillStyle = gradient;
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fill();
}

/** The small triangle that points at what is chosen, between two circles. */
export function paintPointer(
  pen: Pen,
  color: Color,
  { from, to, width }: { readonly from: number; readonly to: number; readonly width: number },
): void {
  pen.fillStyle = cssColor(color);
  pen.beginPath();
  pen.moveTo(-width / 2, -from);
  pen.lineTo(width / 2, -from);
  pen.lineTo(0, -to);
  pen.fill();
}
