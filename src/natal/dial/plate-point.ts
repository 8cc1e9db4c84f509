import type { DialScene } from './birth-dial-frame.ts';
import type { DialPoint } from './dial-gesture.ts';

/** Outer and inner edge, in radii of the plate. */
export const grooves = { outer: [0.915, 0.8], inner: [0.765, 0.645] } as const;

/** A point of the plate as it is seen from the front: 0 is at its far side. */
export const platePoint = (
  { layout: { centre, radiusX, radiusY } }: DialScene,
  radius: number,
  angle: number,
): DialPoint => ({
  x: centre.x + radiusX * radius * Math.sin(angle),
  y: centre.y - radiusY * radius * Math.cos(angle),
});
