import type { Size } from '#ui/layout/device-layout.ts';
import { sunCurve, wholeYear } from './sun-curve.ts';

const clearance = 3;
const smallest = 0.4;

interface LabelWish<Shape extends Size> {
  /** The text on one line and on several, the dearest first. */
  readonly shapes: readonly Shape[];
  /** The point of the text that should stand at x: 0 for its left end, 0.5 for its middle. */
  readonly anchor: 0 | 0.5;
  readonly x: number;
  /** Where its middle may stand for a given height, the dearest first. */
  readonly levels: (height: number) => readonly number[];
}

interface LabelPlace<Shape> {
  readonly shape: Shape;
  readonly scale: number;
  readonly x: number;
  readonly top: number;
}

/** What is free of the curve around x, between two heights. */
function freeSpan(size: Size, x: number, [top, bottom]: readonly [number, number]) {
  const met = sunCurve(wholeYear, size)
    .filter(([, y]) => y > top && y < bottom)
    .map(([place]) => place);
  const left = Math.max(0, ...met.filter((place) => place <= x)) + clearance;
  const right = Math.min(size.width, ...met.filter((place) => place > x)) - clearance;
  return { left, right };
}

/** Moves, breaks and shrinks a label until it is clear of the curve and of the edges. */
export function placeLabel<Shape extends Size>(
  size: Size,
  { shapes, anchor, x, levels }: LabelWish<Shape>,
): LabelPlace<Shape> | undefined {
  for (let scale = 1; scale >= smallest; scale -= 0.05)
    for (const shape of shapes) {
      const [width, height] = [scale * shape.width, scale * shape.height];
      for (const middle of levels(height)) {
        const top = middle - height / 2;
        const { left, right } = freeSpan(size, x, [top - clearance, top + height + clearance]);
        if (right - left < width) continue;
        const start = Math.max(left, Math.min(x - anchor * width, right - width));
        return { shape, scale, x: start, top };
      }
    }
  return undefined;
}
