/** Takes a share of the time, from 0 to 1, to a share of the way. */
export type Curve = (share: number) => number;

export interface CubicCurve extends Curve {
  /** The same curve for a transition or animation in CSS. */
  readonly css: string;
}

const coordinate = (first: number, second: number, t: number): number =>
  ((1 + 3 * first - 3 * second) * t + (3 * second - 6 * first)) * t * t + 3 * first * t;

/** A Bézier curve from (0, 0) to (1, 1) with two control points, as CSS writes it. */
export function cubic(x1: number, y1: number, x2: number, y2: number): CubicCurve {
  const curve = (share: number): number => {
    if (share <= 0) return 0;
    if (share >= 1) return 1;
    let low = 0;
    let high = 1;
    let t = share;
    for (let step = 0; step < 24; step++) {
      const x = coordinate(x1, x2, t);
      if (Math.abs(x - share) < 1e-6) break;
      if (x < share) low = t;
      else high = t;
      t = (low + high) / 2;
    }
    return coordinate(y1, y2, t);
  };
  return Object.assign(curve, { css: `cubic-bezier(${x1}, ${y1}, ${x2}, ${y2})` });
}

export const linear: CubicCurve = Object.assign((share: number) => share, { css: 'linear' });

/** What comes in and settles: `--ease-out` in CSS. */
export const easeOut = cubic(0.215, 0.61, 0.355, 1);
/** What moves from one place to another: `--ease-in-out`. */
export const easeInOut = cubic(0.645, 0.045, 0.355, 1);
/** Pages and sheets that arrive: `--arrive`. */
export const arrive = cubic(0.2, 0, 0, 1);
/** A picture that flies from its place on one page to that on another. */
export const flight = cubic(0.4, 0, 0.2, 1);
/** What leaves: `--leave`. */
export const leave = cubic(0.4, 0, 1, 1);
/** A stamp that comes down. */
export const pressDown = cubic(0.42, 0, 1, 1);
/** Ink that spreads, a stamp that lifts off. */
export const soak = cubic(0, 0, 0.58, 1);
