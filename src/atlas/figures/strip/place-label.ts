import type { Size } from '#ui/layout/device-layout.ts';
import { sunCurve, wholeYear } from './sun-curve.ts';

const clearance = 3;
const smallest = 0.5;

export interface LabelPlace {
  readonly x: number;
  readonly top: number;
  /** Of the size that the text would like to have. */
  readonly scale: number;
}

interface LabelWish {
  readonly width: number;
  readonly height: number;
  /** The point of the text that should stand at x: 0 for its left end, 0.5 for its middle. */
  readonly anchor: 0 | 0.5;
  readonly x: number;
  /** Where its middle may stand for a given height, the dearest first. */
  readonly levels: (height: number) => readonly number[];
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

/** Moves a label a little, and then shrinks it, until it is clear of the curve and the edges. */
export function placeLabel(size: Size, wish: LabelWish): LabelPlace {
  const { anchor, x } = wish;
  for (let scale = 1; ; scale -= 0.05) {
    const [width, height] = [scale * wish.width, scale * wish.height];
    for (const middle of wish.levels(height)) {
      const top = middle - height / 2;
      const { left, right } = freeSpan(size, x, [top - clearance, top + height + clearance]);
      if (right - left < width && scale > smallest) continue;
      const start = Math.max(left, Math.min(x - anchor * width, right - width));
      return { x: start, top, scale };
    }
  }
}
