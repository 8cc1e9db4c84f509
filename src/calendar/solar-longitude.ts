import { ArgumentError } from '#base/argument-error.ts';
import { degreesPerRadian, radiansPerDegree, sinDeg, wrapDegrees } from './angles.ts';
import { terrestrialJd } from './delta-t.ts';
import { j2000 } from './julian-day.ts';
import {
  earthLongitude0,
  earthLongitude1,
  earthLongitude2,
  nutationInLongitudeRows,
} from './series.data.ts';

/**
 * The ways to compute the Sun's longitude. A stored sign names the one it was made with, so both
 * stay as they are for ever.
 */
const solarRules = ['solar-vsop87d-189/2', 'solar-meeus-lp/1'] as const;
export type SolarRule = (typeof solarRules)[number];
export const currentSolarRule: SolarRule = 'solar-vsop87d-189/2';

export interface SolarRuleOption {
  readonly solarRule?: SolarRule;
}

export function checkSolarRule(solarRule: string): asserts solarRule is SolarRule {
  if (!(solarRules as readonly string[]).includes(solarRule)) {
    throw new ArgumentError('未知太阳黄经规则', { name: 'solarRule', value: solarRule });
  }
}

/** Amplitude, phase and frequency of each term, in one row: the sum is taken very often. */
type Series = Float64Array;

function series(rows: readonly (readonly number[])[]): Series {
  return Float64Array.from(rows.flat());
}

function sumOf(terms: Series, millennia: number): number {
  let sum = 0;
  for (let i = 0; i < terms.length; i += 3) {
    sum += terms[i]! * Math.cos(terms[i + 1]! + terms[i + 2]! * millennia);
  }
  return sum;
}

const longitude0 = series(earthLongitude0);
const longitude1 = series(earthLongitude1);
const longitude2 = series(earthLongitude2);
const radius0 = series([
  [1.00013988799, 0, 0],
  [0.01670699626, 3.09846350771, 6283.0758499914],
  [0.00013956023, 3.0552460962, 12566.1516999828],
  [0.0000308372, 5.19846674381, 77713.7714681205],
  [0.00001628461, 1.17387749012, 5753.3848848968],
  [0.00001575568, 2.84685245825, 7860.4193924392],
]);
const radius1 = series([[0.00103018608, 1.10748969588, 6283.0758499914]]);

const fk5CorrectionArcsec = -0.09033;
const aberrationArcsec = -20.4898;

/** The Sun's apparent longitude by the planetary theory VSOP87D, cut to 189 terms. */
export function sunLongitudeVsop87d(julianDay: number): number {
  const millennia = (terrestrialJd(julianDay) - j2000) / 365250;
  const longitude =
    (sumOf(longitude2, millennia) * millennia + sumOf(longitude1, millennia)) * millennia +
    sumOf(longitude0, millennia);
  const radius = sumOf(radius1, millennia) * millennia + sumOf(radius0, millennia);
  const shiftArcsec =
    nutationInLongitude(10 * millennia) + fk5CorrectionArcsec + aberrationArcsec / radius;
  return wrapDegrees(longitude * degreesPerRadian + 180 + shiftArcsec / 3600);
}

const nutationRows = Float64Array.from(nutationInLongitudeRows.flat());

/** In arc seconds, for Julian centuries since 2000. */
function nutationInLongitude(t: number): number {
  const t2 = t * t;
  const t3 = t2 * t;
  const d = 297.85036 + 445267.11148 * t - 0.0019142 * t2 + t3 / 189474;
  const m = 357.52772 + 35999.05034 * t - 0.0001603 * t2 - t3 / 300000;
  const mMoon = 134.96298 + 477198.867398 * t + 0.0086972 * t2 + t3 / 56250;
  const f = 93.27191 + 483202.017538 * t - 0.0036825 * t2 + t3 / 327270;
  const node = 125.04452 - 1934.136261 * t + 0.0020708 * t2 + t3 / 450000;
  const rows = nutationRows;
  let sum = 0;
  for (let i = 0; i < rows.length; i += 7) {
    const angle =
      rows[i]! * d +
      rows[i + 1]! * m +
      rows[i + 2]! * mMoon +
      rows[i + 3]! * f +
      rows[i + 4]! * node;
    sum += (rows[i + 5]! + rows[i + 6]! * t) * Math.sin(angle * radiansPerDegree);
  }
  return sum * 0.0001;
}

/** The ΔT of the low-precision rule, one polynomial for all dates. */
export function lowPrecisionCenturies(julianDay: number): number {
  const years = (julianDay - j2000) / 365.25;
  const deltaT = 62.92 + 0.32217 * years + 0.005589 * years * years;
  return (julianDay + deltaT / 86400 - j2000) / 36525;
}

/** Mean longitude of the Sun, referred to the mean equinox of the date; not reduced. */
export function meanSunLongitude(t: number): number {
  return 280.46646 + 36000.76983 * t + 0.0003032 * t * t;
}

/** Mean anomaly of the Sun; not reduced. */
export function sunAnomaly(t: number): number {
  return 357.52911 + 35999.05029 * t - 0.0001537 * t * t;
}

/** How far the true Sun runs ahead of the mean one. */
export function equationOfCentre(t: number, anomaly: number): number {
  return (
    (1.914602 - 0.004817 * t - 0.000014 * t * t) * sinDeg(anomaly) +
    (0.019993 - 0.000101 * t) * sinDeg(2 * anomaly) +
    0.000289 * sinDeg(3 * anomaly)
  );
}

/** The Sun's apparent longitude by Meeus, Astronomical Algorithms, chapter 25. */
export function sunLongitudeLowPrecision(julianDay: number): number {
  const t = lowPrecisionCenturies(julianDay);
  return wrapDegrees(
    meanSunLongitude(t) +
      equationOfCentre(t, sunAnomaly(t)) -
      0.00569 -
      0.00478 * sinDeg(125.04 - 1934.136 * t),
  );
}

export function solarLongitudeFunction(solarRule: SolarRule): (julianDay: number) => number {
  checkSolarRule(solarRule);
  return solarRule === 'solar-meeus-lp/1' ? sunLongitudeLowPrecision : sunLongitudeVsop87d;
}

export function solarLongitudeDeg(
  julianDay: number,
  { solarRule = currentSolarRule }: SolarRuleOption = {},
): number {
  return solarLongitudeFunction(solarRule)(julianDay);
}
