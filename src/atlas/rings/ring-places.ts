import { floorMod } from '#base/numbers.ts';
import { signedAngleDiff } from '#calendar/angles.ts';
import type { Point } from '#ui/gestures/track-drag.ts';
import { angleOf } from './ring-angle.ts';
import { eclipticRing, hexagramRing, natalRing, type RingSpec } from './ring-spec.ts';

/** What one can choose on a ring, and which touches are meant for it. Radii are in ring units. */
export interface RingPlaces {
  readonly spec: RingSpec;
  /** The width of its box. */
  readonly units: number;
  /** What lies around the ring at equal distances: the count, and where the first one begins. */
  readonly count: number;
  readonly first: number;
  /** From there to where its picture stands. */
  readonly pictureOffset: number;
  /** How many of them the large keys pass over. */
  readonly leap: number;
  /** Between them a touch can choose one. */
  readonly pictures: readonly [inner: number, outer: number];
  /** Nothing inside it turns the ring. */
  readonly hub: number;
  readonly reach: number;
}

/** The 24 terms in their order, each where the Sun stands when it begins; a leap is a season. */
export const termPlaces: RingPlaces = {
  spec: eclipticRing,
  units: 300,
  count: 24,
  first: 315,
  pictureOffset: 7.5,
  leap: 6,
  pictures: [116, 150],
  hub: 54,
  reach: 160,
};

/** The 64 hexagrams clockwise from the top, in the order of their lines. */
export const hexagramPlaces: RingPlaces = {
  spec: hexagramRing,
  units: 300,
  count: 64,
  first: 2.8125,
  pictureOffset: 0,
  leap: 8,
  pictures: [102, 158],
  hub: 98,
  reach: 162,
};

/** The sixty pairs of stem and branch, in their order. */
export const pairPlaces: RingPlaces = {
  spec: natalRing,
  units: 354,
  count: 60,
  first: 0,
  pictureOffset: 0,
  leap: 10,
  pictures: [130, 181],
  hub: 75,
  reach: 187,
};

const nearestPlace = ({ count }: RingPlaces, degrees: number): number =>
  floorMod(Math.floor((degrees * count) / 360 + 0.5), count);

/** What stands under the pointer at the top while the ring is turned by an angle. */
export const placeAtTop = (places: RingPlaces, ringAngle: number): number =>
  nearestPlace(places, -ringAngle - places.first);

/** The angle at which a place stands at the top, reached from the present one the shorter way. */
export function angleForPlace(
  { count, first }: RingPlaces,
  place: number,
  presentAngle: number,
): number {
  const angle = -(first + (place * 360) / count);
  return presentAngle - signedAngleDiff(presentAngle, angle);
}

/** What a touch means, if anything; points are counted from the centre, in ring units. */
export function placeAtPoint(
  places: RingPlaces,
  point: Point,
  ringAngle: number,
): number | undefined {
  const [inner, outer] = places.pictures;
  const distance = Math.hypot(point.x, point.y);
  if (distance < inner || distance > outer) return undefined;
  return nearestPlace(places, angleOf(point) - ringAngle - places.first - places.pictureOffset);
}
