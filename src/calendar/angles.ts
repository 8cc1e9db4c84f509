import { floorMod } from '#base/numbers.ts';

export const degreesPerRadian = 57.29577951308232;
export const radiansPerDegree = 0.017453292519943295;

/** The same direction in 0 to 360, without 360 itself. */
export function wrapDegrees(degrees: number): number {
  const wrapped = floorMod(degrees, 360);
  return wrapped === 360 ? 0 : wrapped;
}

/** How far a lies ahead of b, the shorter way round: above -180, up to 180. */
export function signedAngleDiff(a: number, b: number): number {
  const ahead = wrapDegrees(a - b);
  return ahead > 180 ? ahead - 360 : ahead;
}

export function sinDeg(degrees: number): number {
  return Math.sin(degrees * radiansPerDegree);
}

export function cosDeg(degrees: number): number {
  return Math.cos(degrees * radiansPerDegree);
}
