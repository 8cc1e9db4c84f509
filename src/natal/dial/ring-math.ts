import { floorMod } from '#base/numbers.ts';

/** Halves go up, also below zero: Math.round(-0.5) is 0 as well. */
export const nearest = (value: number): number => Math.floor(value + 0.5);

/** The day that stands at a place of a ring with so many days. */
export const dayAt = (place: number, days: number): number => floorMod(nearest(place), days);

/** The shorter way on a ring of that length. */
export const shortestWay = (distance: number, length: number): number =>
  distance - length * nearest(distance / length);

/** An angle within half a turn of 0. */
export const wrapRadians = (radians: number): number => shortestWay(radians, 2 * Math.PI);

/**
 * Whether the way from one number to another leads over a mark, to either side. On a ring it takes
 * the shorter way.
 */
export function stepsCross(
  from: number,
  to: number,
  ringLength: number | undefined,
  isMark: (place: number) => boolean,
): boolean {
  const way = ringLength === undefined ? to - from : shortestWay(to - from, ringLength);
  const step = Math.sign(way);
  for (let gone = 0; gone !== way; gone += step) {
    const later = from + gone + Math.max(step, 0);
    if (isMark(ringLength === undefined ? later : floorMod(later, ringLength))) return true;
  }
  return false;
}
