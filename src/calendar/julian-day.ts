import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { msPerDay, msPerMinute } from './clock-reading.ts';

export const epochJulianDay = 2440587.5;
export const j2000 = 2451545;

/** Days on the UT scale, with their fraction; whole at noon. */
export function julianDayOf(instantMs: number): number {
  return instantMs / msPerDay + epochJulianDay;
}

/** The instant of a Julian day, to the millisecond. */
export function dateTimeFromJulianDay(julianDay: number): number {
  return roundHalfAwayFromZero((julianDay - epochJulianDay) * msPerDay);
}

/** The instant of a Julian day, to the nearest whole minute. */
export function dateTimeFromJulianDayToMinute(julianDay: number): number {
  const halfAMinuteLater = dateTimeFromJulianDay(julianDay) + msPerMinute / 2;
  return Math.floor(halfAMinuteLater / msPerMinute) * msPerMinute;
}
