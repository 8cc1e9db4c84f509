import { floorMod, roundHalfAwayFromZero } from '#base/numbers.ts';
import { cosDeg, degreesPerRadian, signedAngleDiff, sinDeg } from './angles.ts';
import { julianDayOf } from './julian-day.ts';
import {
  lowPrecisionCenturies,
  meanSunLongitude,
  sunLongitudeLowPrecision,
} from './solar-longitude.ts';

const secondsPerDay = 86400;

/**
 * What has to be added to a clock to get the time of a sundial: above -12 hours, up to 12. The
 * longitude is in hundredths of a degree, the offset that of the clock.
 */
export function solarTimeOffsetSeconds(
  instantMs: number,
  longitudeE2: number,
  offsetMinutes: number,
): number {
  const seconds = roundHalfAwayFromZero(
    (longitudeE2 / 100) * 240 + equationOfTimeSeconds(instantMs) - offsetMinutes * 60,
  );
  const ofDay = floorMod(seconds, secondsPerDay);
  return ofDay > secondsPerDay / 2 ? ofDay - secondsPerDay : ofDay;
}

function equationOfTimeSeconds(instantMs: number): number {
  return equationOfTimeMinutes(julianDayOf(instantMs)) * 60;
}

/** How far a sundial runs ahead of an even clock at the same place. */
function equationOfTimeMinutes(julianDay: number): number {
  const longitude = sunLongitudeLowPrecision(julianDay);
  const t = lowPrecisionCenturies(julianDay);
  const obliquity =
    23.433333333333334 +
    (21.448 - 46.815 * t - 0.00059 * t * t + 0.001813 * t * t * t) / 3600 +
    0.00256 * cosDeg(125.04 - 1934.136 * t);
  const rightAscension =
    Math.atan2(cosDeg(obliquity) * sinDeg(longitude), cosDeg(longitude)) * degreesPerRadian;
  return signedAngleDiff(meanSunLongitude(t) - 0.0057183, rightAscension) * 4;
}
