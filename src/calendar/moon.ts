/*
 * Works out the Moon's phase, age and place at two levels of precision. A short series gives the
 * longitude behind the phase, its name and the position for drawing; a long one gives the
 * equatorial place, from which the age since new moon is found by search. Phase and age both rest
 * on the elongation, the Moon's longitude minus the Sun's. Nothing is kept between calls but
 * constant tables.
 */
import { cosDeg, radiansPerDegree, sinDeg, wrapDegrees } from './angles.ts';
import { bisect } from './bisect.ts';
import { terrestrialJd } from './delta-t.ts';
import { type EquatorialPosition, equatorialOf, meanObliquity } from './equatorial.ts';
import { type HorizontalPosition, horizontalFromEquatorial } from './horizontal.ts';
import { j2000, julianDayOf } from './julian-day.ts';
import { moonLatitudeRows, moonLongitudeRows } from './series.data.ts';
import { sunLongitudeLowPrecision, sunLongitudeVsop87d } from './solar-longitude.ts';
import type { SunPosition } from './sun.ts';

export interface MoonPhase {
  /** How far the Moon stands ahead of the Sun, 0 to 360 degrees. */
  readonly elongation: number;
  /** The lit share of the disc, 0 to 1. */
  readonly illuminatedFraction: number;
}

/**
 * Takes the Julian day as given, without delta T: the Moon moves about half a degree an hour, so a
 * minute or so is lost in the error of the short series.
 */
export function moonPhaseAt(julianDay: number): MoonPhase {
  const elongation = wrapDegrees(
    roughMoonLongitude(julianDay) - sunLongitudeLowPrecision(julianDay),
  );
  return { elongation, illuminatedFraction: litFraction(elongation) };
}

function litFraction(elongation: number): number {
  // 0 degrees gives 0, 90 gives 0.5 and 180 gives 1.
  return (1 - cosDeg(elongation)) / 2;
}

/** Good to a fraction of a degree; not reduced. */
function roughMoonLongitude(julianDay: number): number {
  // Mean angles in degrees, linear in days since 2000, followed by the largest periodic terms.
  // Callers wrap the result after subtracting the Sun's longitude.
  const days = julianDay - j2000;
  const moonAnomaly = 134.9633964 + 13.06499295 * days;
  const elongation = 297.8501921 + 12.19074912 * days;
  const sunAnomaly = 357.5291092 + 0.98560028 * days;
  const latitudeArgument = 93.272095 + 13.22935024 * days;
  return (
    218.3164477 +
    13.17639648 * days +
    6.289 * sinDeg(moonAnomaly) -
    1.274 * sinDeg(moonAnomaly - 2 * elongation) +
    0.658 * sinDeg(2 * elongation) +
    0.214 * sinDeg(2 * moonAnomaly) -
    0.186 * sinDeg(sunAnomaly) -
    0.114 * sinDeg(2 * latitudeArgument) +
    0.059 * sinDeg(2 * moonAnomaly - 2 * elongation) +
    0.057 * sinDeg(moonAnomaly - 2 * elongation + sunAnomaly)
  );
}

/**
 * Must stay in descending order, since the first match is taken. Each of the four main phases
 * reaches 11.25 degrees to both sides of its exact angle. New moon straddles 0, so it is listed
 * twice.
 */
const phaseNames = [
  { from: 348.75, name: '朔月' },
  { from: 281.25, name: '残月' },
  { from: 258.75, name: '下弦月' },
  { from: 191.25, name: '亏凸月' },
  { from: 168.75, name: '望月' },
  { from: 101.25, name: '盈凸月' },
  { from: 78.75, name: '上弦月' },
  { from: 11.25, name: '娥眉月' },
  { from: 0, name: '朔月' },
];

export function moonPhaseName(elongation: number): string {
  const ahead = wrapDegrees(elongation);
  // The entry from 0 catches whatever the others leave, so a wrapped angle finds a name: 350 gives
  // 朔月, 100 gives 上弦月 and 5 reaches the last entry.
  return phaseNames.find(({ from }) => ahead >= from)!.name;
}

/**
 * Flat rows of six: multipliers of d, m, mMoon and f, then the sine coefficient for longitude and
 * the cosine coefficient for distance. Latitude rows have five, with one coefficient. The loop
 * steps below must match these widths.
 */
const longitudeRows = Float64Array.from(moonLongitudeRows.flat());
const latitudeRows = Float64Array.from(moonLatitudeRows.flat());

/** The Moon's place by the full series of Meeus, Astronomical Algorithms, chapter 47. */
export function moonEquatorialAt(julianDay: number): EquatorialPosition {
  // Julian centuries of terrestrial time since 2000.
  const t = (terrestrialJd(julianDay) - j2000) / 36525;
  const t2 = t * t;
  const t3 = t2 * t;
  const t4 = t3 * t;
  const meanLongitude = wrapDegrees(
    218.3164477 + 481267.88123421 * t - 0.0015786 * t2 + t3 / 538841 - t4 / 65194000,
  );
  const d = wrapDegrees(
    297.8501921 + 445267.1114034 * t - 0.0018819 * t2 + t3 / 545868 - t4 / 113065000,
  );
  const m = wrapDegrees(357.5291092 + 35999.0502909 * t - 0.0001536 * t2 + t3 / 24490000);
  const mMoon = wrapDegrees(
    134.9633964 + 477198.8675055 * t + 0.0087414 * t2 + t3 / 69699 - t4 / 14712000,
  );
  const f = wrapDegrees(
    93.272095 + 483202.0175233 * t - 0.0036539 * t2 - t3 / 3526000 + t4 / 863310000,
  );
  const venus = wrapDegrees(119.75 + 131.849 * t);
  const jupiter = wrapDegrees(53.09 + 479264.29 * t);
  const flattening = wrapDegrees(313.45 + 481266.484 * t);

  // The Earth's orbit grows rounder, which weakens the terms with the Sun's anomaly.
  const e = 1 - 0.002516 * t - 0.0000074 * t2;
  // Indexed by the size of a row's multiplier of m, so that multiplier may only be −2 to 2. The
  // sign doesn't matter to the weakening, hence Math.abs below.
  const scales = [1, e, e * e];
  const angleOf = (rows: Float64Array, i: number) =>
    (rows[i]! * d + rows[i + 1]! * m + rows[i + 2]! * mMoon + rows[i + 3]! * f) * radiansPerDegree;

  // Sums are in millionths of a degree, and for distance in thousandths of a kilometre. They start
  // with small extra terms that don't fit the pattern of the table.
  let longitudeSum =
    3958 * sinDeg(venus) + 1962 * sinDeg(meanLongitude - f) + 318 * sinDeg(jupiter);
  let distanceSum = 0;
  for (let i = 0; i < longitudeRows.length; i += 6) {
    const angle = angleOf(longitudeRows, i);
    const scale = scales[Math.abs(longitudeRows[i + 1]!)]!;
    longitudeSum += longitudeRows[i + 4]! * scale * Math.sin(angle);
    distanceSum += longitudeRows[i + 5]! * scale * Math.cos(angle);
  }
  let latitudeSum =
    -2235 * sinDeg(meanLongitude) +
    382 * sinDeg(flattening) +
    175 * sinDeg(venus - f) +
    175 * sinDeg(venus + f) +
    127 * sinDeg(meanLongitude - mMoon) -
    115 * sinDeg(meanLongitude + mMoon);
  for (let i = 0; i < latitudeRows.length; i += 5) {
    const scale = scales[Math.abs(latitudeRows[i + 1]!)]!;
    latitudeSum += latitudeRows[i + 4]! * scale * Math.sin(angleOf(latitudeRows, i));
  }

  // The divisors bring the sums to degrees and kilometres; 385000.56 is the mean distance.
  return equatorialOf(
    wrapDegrees(meanLongitude + longitudeSum / 1e6),
    latitudeSum / 1e6,
    meanObliquity(t),
    385000.56 + distanceSum / 1000,
  );
}

const synodicMonthDays = 29.530588853;

/** Days since the last new moon, to one decimal. */
export function moonAgeDays(julianDay: number): number {
  // Uses the precise places of both bodies, unlike moonPhaseAt, so the two can differ slightly
  // near a boundary.
  const elongationAt = (day: number) =>
    wrapDegrees(moonEquatorialAt(day).eclipticLongitude - sunLongitudeVsop87d(day));
  // Turns from false to true at new moon, where the elongation drops from 360 to 0. It turns back
  // at full moon, so the search must stay within half a month of the new moon.
  const isAhead = (day: number) => elongationAt(day) <= 180;

  // Assumes an even pace: an elongation of 90 means 7.38 days ago. The true pace varies, hence the
  // margin of two days on both sides.
  const estimate = julianDay - (elongationAt(julianDay) / 360) * synodicMonthDays;
  let low = estimate - 2;
  let high = estimate + 2;
  // Widens until low lies before the new moon and high after it, by at most six steps, to 8 days
  // on either side of the estimate.
  for (let widened = 0; widened < 6 && (isAhead(low) || !isAhead(high)); widened++) {
    low -= 1;
    high += 1;
  }
  // Rounds to tenths with halves upward: 7.38 becomes 7.4.
  return Math.floor((julianDay - bisect(isAhead, low, high)) * 10 + 0.5) / 10;
}

/** The Moon in an observer's sky. */
export interface MoonPosition extends HorizontalPosition {
  readonly illuminatedFraction: number;
}

/**
 * A fixed tilt of 23.44 degrees, near enough for drawing.
 */
const meanObliquityRadians = 0.40910517666747087;

/** Quick and rough, to be drawn; the Sun must be that of the same instant and place. */
export function moonPositionAt(
  instantMs: number,
  sun: SunPosition,
  latitude: number,
): MoonPosition {
  const longitude = roughMoonLongitude(julianDayOf(instantMs));
  const elongation = wrapDegrees(longitude - sun.eclipticLongitude);
  // Treats the Moon as lying on the ecliptic, so its declination follows from longitude alone. It
  // trails the Sun across the sky by its elongation: with the Sun's hour angle at 90 and an
  // elongation of 90, the Moon's hour angle is 0, on the meridian.
  return {
    ...horizontalFromEquatorial(
      latitude * radiansPerDegree,
      Math.asin(Math.sin(meanObliquityRadians) * sinDeg(longitude)),
      (sun.hourAngle - elongation) * radiansPerDegree,
    ),
    illuminatedFraction: litFraction(elongation),
  };
}

/** For a user whose place isn't known. */
export function fallbackMoonPosition(sun: SunPosition): MoonPosition {
  // Half lit, and up only while the Sun is below the horizon; a Sun at exactly 0 counts as day.
  return { altitude: sun.altitude < 0 ? 30 : -10, azimuth: 200, illuminatedFraction: 0.5 };
}
