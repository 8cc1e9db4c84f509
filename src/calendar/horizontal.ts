import { cosDeg, degreesPerRadian, sinDeg, wrapDegrees } from './angles.ts';
import { arcsinDeg } from './equatorial.ts';
import { j2000 } from './julian-day.ts';

/** Where a body stands for an observer, in degrees. */
export interface HorizontalPosition {
  /** Above the horizon. */
  readonly altitude: number;
  /** From north by east, 0 to 360. */
  readonly azimuth: number;
}

/** All three in radians. */
export function horizontalFromEquatorial(
  latitude: number,
  declination: number,
  hourAngle: number,
): HorizontalPosition {
  const altitude = Math.asin(
    Math.sin(latitude) * Math.sin(declination) +
      Math.cos(latitude) * Math.cos(declination) * Math.cos(hourAngle),
  );
  const fromSouth = Math.atan2(
    Math.sin(hourAngle),
    Math.cos(hourAngle) * Math.sin(latitude) - Math.tan(declination) * Math.cos(latitude),
  );
  return {
    altitude: altitude * degreesPerRadian,
    azimuth: wrapDegrees(fromSouth * degreesPerRadian + 180),
  };
}

/** How far the Earth has turned under the stars at Greenwich. */
function greenwichSiderealDeg(julianDay: number): number {
  const days = julianDay - j2000;
  const t = days / 36525;
  return wrapDegrees(
    280.46061837 + 360.98564736629 * days + 0.000387933 * t * t - (t * t * t) / 38710000,
  );
}

export function altitudeDeg(
  julianDay: number,
  latitude: number,
  longitude: number,
  rightAscension: number,
  declination: number,
): number {
  const hourAngle = greenwichSiderealDeg(julianDay) + longitude - rightAscension;
  return arcsinDeg(
    sinDeg(latitude) * sinDeg(declination) +
      cosDeg(latitude) * cosDeg(declination) * cosDeg(hourAngle),
  );
}
