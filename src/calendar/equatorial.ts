import { clamp } from '#base/numbers.ts';
import { cosDeg, degreesPerRadian, radiansPerDegree, sinDeg, wrapDegrees } from './angles.ts';

/** Where a body stands against the stars, seen from the centre of the Earth. */
export interface EquatorialPosition {
  readonly rightAscension: number;
  readonly declination: number;
  readonly eclipticLongitude: number;
  /** 0 where it wasn't computed. */
  readonly distanceKm: number;
}

/** The mean tilt of the Earth's axis, in degrees, for Julian centuries since 2000. */
export function meanObliquity(t: number): number {
  return (84381.448 - 46.815 * t - 0.00059 * t * t + 0.001813 * t * t * t) / 3600;
}

export function equatorialOf(
  longitude: number,
  latitude: number,
  obliquity: number,
  distanceKm: number,
): EquatorialPosition {
  const sinLongitude = sinDeg(longitude);
  const sinObliquity = sinDeg(obliquity);
  const cosObliquity = cosDeg(obliquity);
  const rightAscension = Math.atan2(
    sinLongitude * cosObliquity - Math.tan(latitude * radiansPerDegree) * sinObliquity,
    cosDeg(longitude),
  );
  const sinDeclination =
    sinDeg(latitude) * cosObliquity + cosDeg(latitude) * sinObliquity * sinLongitude;
  return {
    rightAscension: wrapDegrees(rightAscension * degreesPerRadian),
    declination: arcsinDeg(sinDeclination),
    eclipticLongitude: longitude,
    distanceKm,
  };
}

/** Rounding may carry a sine a little beyond 1. */
export function arcsinDeg(sine: number): number {
  return Math.asin(clamp(sine, -1, 1)) * degreesPerRadian;
}
