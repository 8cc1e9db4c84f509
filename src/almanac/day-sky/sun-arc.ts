import { clamp, floorMod } from '#base/numbers.ts';
import { degreesPerRadian, radiansPerDegree } from '#calendar/angles.ts';
import { horizontalAtFixedLatitude } from '#ui/sky/sky-numbers.ts';

// The drawn sun keeps to the seasons of the old capitals, wherever people are: what its days are
// like follows from its longitude alone.

const tilt = 23.44 * radiansPerDegree;
const latitude = 34.4 * radiansPerDegree;

const declinationAt = (solarLongitude: number): number =>
  Math.asin(Math.sin(tilt) * Math.sin(solarLongitude * radiansPerDegree));

export const sunPlaceAt = (hoursFromNoon: number, solarLongitude: number) =>
  horizontalAtFixedLatitude(hoursFromNoon * 15, declinationAt(solarLongitude));

/** From sunrise to noon, in hours. */
export function halfDayHours(solarLongitude: number): number {
  const cosine = -Math.tan(latitude) * Math.tan(declinationAt(solarLongitude));
  return (Math.acos(clamp(cosine, -1, 1)) * degreesPerRadian) / 15;
}

/** The hour whose light fits: the sun rises at 6 and sets at 18, however long the day is. */
export function lightHour(hour: number, noonHour: number, solarLongitude: number): number {
  const half = halfDayHours(solarLongitude);
  const sinceSunrise = floorMod(hour - (noonHour - half), 24);
  const day = 2 * half;
  if (sinceSunrise <= day) return 6 + (12 * sinceSunrise) / day;
  return (((sinceSunrise - day) / (24 - day)) * 12 + 18) % 24;
}

/** Terms between the winter solstice, 0, and the summer solstice, 12, on the way up or down. */
export function seasonalStep(solarLongitude: number): number {
  const sinceSolstice = floorMod(Math.floor(solarLongitude / 15) * 15 - 270, 360);
  return Math.min(sinceSolstice, 360 - sinceSolstice) / 15;
}

/** How long the shadow of noon is at a seasonal step, in lengths of what throws it. */
export function noonShadow(step: number): number {
  const noonHeight = declinationAt(270 + 15 * step) + Math.PI / 2 - latitude;
  return 1 / Math.tan(noonHeight);
}
