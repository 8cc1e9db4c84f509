/*
 * Turns shares of a box into canvas coordinates and paints strokes, fills, soft lights and grains
 * in a style's two colours. The glow methods of FigureBrush multiply their strength by the style's
 * opacity and end in softGlow or softDot, where a radial gradient does the work. Strokes and fills
 * leave the pen's settings changed, so code that uses the pen directly has to set its own.
 * drawAsOne stands apart: it paints on a separate sheet first and copies that over.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { FigureStyle } from './figure-style.ts';
import { circlePath, type Point } from './paths.ts';

export interface Box {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export type Paint = string | CanvasGradient;

/**
 * Keeps the hue at zero opacity, so that a gradient fades out without drifting towards another
 * colour on the way.
 */
const fadedOut = (color: Color): string => cssColor(atOpacity(color, 0));

/** An elliptical soft light. */
export function softGlow(
  pen: Pen,
  color: Color,
  [x, y]: Point,
  { radiusX, radiusY, opacity }: { radiusX: number; radiusY: number; opacity: number },
): void {
  if (radiusX <= 0 || radiusY <= 0 || opacity <= 0) return;
  // A round gradient of radius 100 is stretched into the ellipse, as canvas has no elliptical
  // ones; radiusX 50 and radiusY 20 give scales of 0.5 and 0.2.
  pen.save();
  pen.translate(x, y);
  pen.scale(radiusX / 100, radiusY / 100);
  softDot(pen, color, [0, 0], { radius: 100, opacity });
  pen.restore();
}

/** A round soft light. */
export function softDot(
  pen: Pen,
  color: Color,
  centre: Point,
  { radius, opacity }: { radius: number; opacity: number },
): void {
  // A negative radius would make createRadialGradient throw, and at zero there is nothing to show.
  if (radius <= 0 || opacity <= 0) return;
  const light = pen.createRadialGradient(...centre, 0, ...centre, radius);
  light.addColorStop(0, cssColor(atOpacity(color, opacity)));
  light.addColorStop(1, fadedOut(color));
  pen.fillStyle = light;
  pen.fill(circlePath(centre, radius));
}

interface Speckles {
  readonly count: number;
  readonly seed: number;
  readonly color: Color;
  readonly opacity: number;
}

/** Grains of ink, scattered alike on every device. */
export function scatterSpeckles(
  pen: Pen,
  { left, top, width, height }: Box,
  { count, seed, color, opacity }: Speckles,
): void {
  if (count < 1 || opacity <= 0) return;
  const random = new Mulberry32Random(seed);
  pen.fillStyle = cssColor(atOpacity(color, opacity));
  for (let grain = 0; grain < count; grain++) {
    // Each grain takes three numbers in the order x, y, radius, so another order or an extra call
    // would move every later grain. Radii run from 0.25 up to 0.75.
    const centre: Point = [left + random.next() * width, top + random.next() * height];
    pen.fill(circlePath(centre, (random.next() + 0.5) * 0.5));
  }
}

/** Light, ink and light again, from one corner of the box to the other. */
function diagonalFigureGradient(
  pen: Pen,
  { left, top, width, height }: Box,
  { inkColor, lightColor }: FigureStyle,
  opacity = 1,
): CanvasGradient {
  const gradient = pen.createLinearGradient(left, top, left + width, top + height);
  gradient.addColorStop(0, cssColor(atOpacity(lightColor, opacity)));
  gradient.addColorStop(0.5, cssColor(atOpacity(inkColor, opacity)));
  gradient.addColorStop(1, cssColor(atOpacity(lightColor, 0.85 * opacity)));
  return gradient;
}

/**
 * Lays what is drawn within a box on the picture in one piece, so that faded strokes don't show
 * each other. The picture may be scaled and moved, but not turned.
 */
export function drawAsOne(pen: Pen, box: Box, draw: (pen: Pen) => void, opacity = 1): void {
  // Only scale and shift are read; b and c, which would hold a turn, are left out.
  const { a, d, e, f } = pen.getTransform();
  // Rounding outwards to whole device pixels keeps the copy sharp. With a 2, e 5 and box.left 1.3
  // the edge is at 7.6, so left is 7 and the sheet's shift e - left is -2, which puts the edge at
  // 0.6.
  const left = Math.floor(a * box.left + e);
  const top = Math.floor(d * box.top + f);
  const right = Math.ceil(a * (box.left + box.width) + e);
  const bottom = Math.ceil(d * (box.top + box.height) + f);
  // An empty box ends here, since drawImage throws for a canvas without width or height.
  if (right <= left || bottom <= top) return;
  const sheet = new OffscreenCanvas(right - left, bottom - top).getContext('2d')!;
  sheet.setTransform(a, 0, 0, d, e - left, f - top);
  draw(sheet);
  pen.save();
  // The sheet is already in device pixels, so the pen's scale must not apply a second time.
  pen.resetTransform();
  pen.globalAlpha = opacity;
  pen.drawImage(sheet.canvas, left, top);
  pen.restore();
}

/** Draws in a box whose places are told as shares of its width and height. */
export class FigureBrush {
  readonly pen: Pen;
  readonly box: Box;
  readonly style: FigureStyle;

  constructor(pen: Pen, box: Box, style: FigureStyle) {
    this.pen = pen;
    this.box = box;
    this.style = style;
  }

  x(share: number): number {
    return this.box.left + share * this.box.width;
  }

  y(share: number): number {
    return this.box.top + share * this.box.height;
  }

  at(x: number, y: number): Point {
    return [this.x(x), this.y(y)];
  }

  part(x: number, y: number, width: number, height: number): Box {
    const { box } = this;
    return {
      left: this.x(x),
      top: this.y(y),
      width: width * box.width,
      height: height * box.height,
    };
  }

  ink(opacity: number): string {
    return cssColor(atOpacity(this.style.inkColor, opacity));
  }

  light(opacity: number): string {
    return cssColor(atOpacity(this.style.lightColor, opacity));
  }

  /**
   * Given the box of a part, the colours run across that part instead of the whole figure.
   */
  gradient(opacity: number, box: Box = this.box): CanvasGradient {
    return diagonalFigureGradient(this.pen, box, this.style, opacity);
  }

  stroke(path: Path2D, width: number, paint: Paint): void {
    const { pen } = this;
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    pen.lineWidth = width;
    pen.strokeStyle = paint;
    pen.stroke(path);
  }

  fill(path: Path2D, paint: Paint): void {
    this.pen.fillStyle = paint;
    this.pen.fill(path);
  }

  dot(centre: Point, radius: number, paint: Paint): void {
    this.fill(circlePath(centre, radius), paint);
  }

  /** A wash of ink; radii are shares of the box, and so is the strength of the style's own. */
  inkGlow(centre: Point, radii: Point, strength: number): void {
    const { inkColor, inkOpacity } = this.style;
    this.#glow(inkColor, centre, radii, strength * inkOpacity);
  }

  /**
   * On a dark skin, where lightOpacity is 0.26, a strength of 0.5 gives an opacity of 0.13.
   */
  lightGlow(centre: Point, radii: Point, strength: number): void {
    const { lightColor, lightOpacity } = this.style;
    this.#glow(lightColor, centre, radii, strength * lightOpacity);
  }

  /** A round light; its radius is a share of the box's height. */
  lightDot(centre: Point, radius: number, strength: number): void {
    const { lightColor, lightOpacity } = this.style;
    const options = { radius: radius * this.box.height, opacity: strength * lightOpacity };
    softDot(this.pen, lightColor, centre, options);
  }

  speckles(area: Box, count: number, seed: number, opacity: number): void {
    scatterSpeckles(this.pen, area, { count, seed, color: this.style.inkColor, opacity });
  }

  /**
   * Each radius follows its own side: shares of 0.5 and 0.5 in a box of 200 by 100 give radii of
   * 100 and 50.
   */
  #glow(color: Color, centre: Point, [x, y]: Point, opacity: number): void {
    const { width, height } = this.box;
    softGlow(this.pen, color, centre, { radiusX: x * width, radiusY: y * height, opacity });
  }
}
