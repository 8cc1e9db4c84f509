import type { DialScene } from './birth-dial-frame.ts';
import type { DialPoint } from './dial-gesture.ts';

/** Outer and inner edge, in radii of the plate. */
export const grooves = { outer: [0.915, 0.8], inner: [0.765, 0.645] } as const;

/** From the middle of the plate to its rim, as it is seen from the front. */
export interface Spoke {
  /** 0 is at the far side. */
  readonly radians: number;
  readonly x: number;
  readonly y: number;
}

export const spokeAt = ({ layout: { radiusX, radiusY } }: DialScene, radians: number): Spoke => ({
  radians,
  x: radiusX * Math.sin(radians),
  y: -radiusY * Math.cos(radians),
});

export const pointOn = (
  { x, y }: Spoke,
  radius: number,
  { layout: { centre } }: DialScene,
): DialPoint => ({ x: centre.x + x * radius, y: centre.y + y * radius });
