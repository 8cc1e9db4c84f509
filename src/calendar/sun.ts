/*
 * Finds the Sun for three needs: a quick place in an observer's sky, a rough one from the local
 * hour alone, and equatorial coordinates from the longer planetary series. The quick way gets
 * declination from the ecliptic longitude and hour angle from the equation of time, then turns
 * both into altitude and azimuth. Nothing is kept between calls.
 */
import { floorMod } from '#base/numbers.ts';
import { cosDeg, radiansPerDegree, sinDeg, wrapDegrees } from './angles.ts';
import { msPerDay, msPerMinute } from './clock-reading.ts';
import { terrestrialJd } from './delta-t.ts';
import { type EquatorialPosition, equatorialOf, meanObliquity } from './equatorial.ts';
import { type HorizontalPosition, horizontalFromEquatorial } from './horizontal.ts';
import { j2000, julianDayOf } from './julian-day.ts';
import {
  equationOfCentre,
  meanSunLongitude,
  sunAnomaly,
  sunLongitudeVsop87d,
} from './solar-longitude.ts';

/** The Sun in an observer's sky. */
export interface SunPosition extends HorizontalPosition {
  /** Degrees past the meridian; negative before noon. */
  readonly hourAngle: number;
  /**
   * In degrees. The quick way doesn't wrap it again after adding the equation of centre, so it can
   * leave 0…360 by about two degrees.
   */
  readonly eclipticLongitude: number;
}

/** Quick, to be drawn. */
export function sunPositionAt(instantMs: number, latitude: number, longitude: number): SunPosition {
  // Leaves out ΔT: in some 70 seconds the Sun moves less than 0.001 degrees.
  const t = (julianDayOf(instantMs) - j2000) / 36525;
  const mean = wrapDegrees(meanSunLongitude(t));
  const anomaly = wrapDegrees(sunAnomaly(t));
  const node = 125.04 - 1934.136 * t;
  const obliquity =
    23 +
    (26 + (21.448 - t * (46.815 + t * (0.00059 - 0.001813 * t))) / 60) / 60 +
    0.00256 * cosDeg(node);
  const eclipticLongitude = mean + equationOfCentre(t, anomaly) - 0.00569 - 0.00478 * sinDeg(node);
  // In radians, as horizontalFromEquatorial is given all its angles; the hour angle stays in
  // degrees until that call.
  const declination = Math.asin(sinDeg(obliquity) * sinDeg(eclipticLongitude));

  const y = Math.tan((obliquity * radiansPerDegree) / 2) ** 2;
  const e = 0.016708634 - t * (0.000042037 + 0.0000001267 * t);
  // The factor is 4 × 180 / π, from radians to minutes of time.
  const equationOfTimeMinutes =
    229.1831180523293 *
    (y * sinDeg(2 * mean) -
      2 * e * sinDeg(anomaly) +
      4 * e * y * sinDeg(anomaly) * cosDeg(2 * mean) -
      0.5 * y * y * sinDeg(4 * mean) -
      1.25 * e * e * sinDeg(2 * anomaly));
  // floorMod keeps this within 0…1440 for instants before 1970 too.
  const utcMinutes = floorMod(instantMs, msPerDay) / msPerMinute;
  // Each degree east adds four minutes: 04:00 UTC at 121.47 gives 240 + 485.88 = 725.88, before
  // the equation of time.
  const solarMinutes = floorMod(utcMinutes + equationOfTimeMinutes + 4 * longitude, 1440);
  const hourAngle = solarMinutes / 4 - 180;
  return {
    ...horizontalFromEquatorial(
      latitude * radiansPerDegree,
      declination,
      hourAngle * radiansPerDegree,
    ),
    hourAngle,
    eclipticLongitude,
  };
}

/** For a user whose place isn't known: it rises at six and sets at six. */
export function fallbackSunPosition(localHour: number): SunPosition {
  // At noon this gives altitude 75 and azimuth 180, at midnight altitude -75.
  return {
    altitude: 75 * Math.sin(((localHour - 6) * Math.PI) / 12),
    azimuth: wrapDegrees(((localHour - 6) / 12) * 180 + 90),
    hourAngle: (localHour - 12) * 15,
    eclipticLongitude: 0,
  };
}

export function sunEquatorialAt(julianDay: number): EquatorialPosition {
  const t = (terrestrialJd(julianDay) - j2000) / 36525;
  // The longitude function adds ΔT itself, so it gets the plain Julian day; passing the
  // terrestrial one would count ΔT twice.
  return equatorialOf(sunLongitudeVsop87d(julianDay), 0, meanObliquity(t), 0);
}
