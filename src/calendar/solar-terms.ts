import { floorMod } from '#base/numbers.ts';
import { signedAngleDiff, wrapDegrees } from './angles.ts';
import { bisect } from './bisect.ts';
import { type ClockReading, readingAt } from './clock-reading.ts';
import { dayNumberOf, type GregorianDate } from './gregorian.ts';
import {
  dateTimeFromJulianDay,
  dateTimeFromJulianDayToMinute,
  epochJulianDay,
  julianDayOf,
} from './julian-day.ts';
import {
  currentSolarRule,
  type SolarRuleOption,
  solarLongitudeDeg,
  solarLongitudeFunction,
} from './solar-longitude.ts';

export interface SolarTermDef {
  readonly name: string;
  /** Where the Sun stands when the term begins, in degrees. */
  readonly longitude: number;
  /** Sectional terms open a solar month. */
  readonly sectional: boolean;
}

/** In the order of the solar year; the place in this table is the term's index everywhere. */
export const solarTerms: readonly SolarTermDef[] = [
  '立春',
  '雨水',
  '惊蛰',
  '春分',
  '清明',
  '谷雨',
  '立夏',
  '小满',
  '芒种',
  '夏至',
  '小暑',
  '大暑',
  '立秋',
  '处暑',
  '白露',
  '秋分',
  '寒露',
  '霜降',
  '立冬',
  '小雪',
  '大雪',
  '冬至',
  '小寒',
  '大寒',
].map((name, index) => ({
  name,
  longitude: (315 + 15 * index) % 360,
  sectional: index % 2 === 0,
}));

export const solarTermIndexOf = (name: string): number =>
  solarTerms.findIndex((term) => term.name === name);

/** The term that holds a moment, with the Julian days at which it and the next one begin. */
export interface SolarTermSpan {
  readonly index: number;
  readonly current: string;
  readonly startJd: number;
  readonly next: string;
  readonly endJd: number;
}

/** One term of one solar year. */
export interface SolarTermTime {
  readonly index: number;
  /** The year of the 立春 before it: 小寒 and 大寒 fall in the January after. */
  readonly year: number;
  readonly name: string;
  readonly longitude: number;
  readonly julianDay: number;
  readonly startMs: number;
  /** What local clocks show at the start, to the nearest minute. */
  readonly localStart: ClockReading;
}

/** Minutes ahead of UTC at an instant; nothing where only a fixed offset is known. */
export type OffsetAt = (instantMs: number) => number | undefined;

const meanYearDays = 365.2422;

/** Days until the Sun has moved that far, on average. */
function daysForDegrees(degrees: number): number {
  return (degrees / 360) * meanYearDays;
}

/** The Julian day at which the Sun reaches the longitude: the crossing nearest to the start day. */
export function solarTermCrossingJd(
  longitude: number,
  startJd: number,
  { solarRule = currentSolarRule }: SolarRuleOption = {},
): number {
  const sunAt = solarLongitudeFunction(solarRule);
  const pastTarget = (julianDay: number) => signedAngleDiff(sunAt(julianDay), longitude);
  return solarRule === 'solar-meeus-lp/1'
    ? bisectedCrossing(pastTarget, startJd)
    : wholeSecondCrossing(pastTarget, startJd);
}

/** The way of the old rule. Its last digits depend on the start day, and stored signs on them. */
function bisectedCrossing(pastTarget: (julianDay: number) => number, startJd: number): number {
  let low = startJd;
  for (let step = 0; step < 400 && pastTarget(low) >= 0; step++) low -= 1;
  let high = low + 1;
  for (let step = 0; step < 400 && pastTarget(high) < 0; step++) {
    low = high;
    high += 1;
  }
  return bisect((julianDay) => pastTarget(julianDay) >= 0, low, high);
}

/** The whole second nearest to the crossing, the same from whatever day the search starts. */
function wholeSecondCrossing(pastTarget: (julianDay: number) => number, startJd: number): number {
  const seconds = (nearCrossing(pastTarget, startJd) - epochJulianDay) * 86400;
  const halfSecond = Math.round(seconds - 0.5) + 0.5;
  // Only close by does it take a look at the Sun to know the side.
  const isPastHalf =
    Math.abs(seconds - halfSecond) < 0.01
      ? pastTarget(halfSecond / 86400 + epochJulianDay) < 0
      : seconds > halfSecond;
  return (halfSecond + (isPastHalf ? 0.5 : -0.5)) / 86400 + epochJulianDay;
}

/** The crossing to far less than a hundredth of a second, by secants. */
function nearCrossing(pastTarget: (julianDay: number) => number, startJd: number): number {
  let near = startJd;
  let past = pastTarget(near);
  let days = -daysForDegrees(past);
  for (let step = 0; step < 20 && Math.abs(days) > 1e-4; step++) {
    near += days;
    const pastBefore = past;
    past = pastTarget(near);
    if (past === pastBefore) break;
    days *= past / (pastBefore - past);
  }
  return near + days;
}

const crossings = new Map<number, number>();

/** When a term of a solar year begins under the current rule; each is searched for only once. */
function termStartJd(year: number, index: number): number {
  const key = year * 24 + index;
  let start = crossings.get(key);
  if (start === undefined) {
    const term = solarTerms[floorMod(index, 24)]!;
    start = solarTermCrossingJd(term.longitude, expectedStartJd(year, index));
    crossings.set(key, start);
  }
  return start;
}

function expectedStartJd(year: number, index: number): number {
  return dayNumberOf({ year, month: 2, day: 4 }) - 0.5 + (index * meanYearDays) / 24;
}

export function solarTermAt(
  julianDay: number,
  { solarRule = currentSolarRule }: SolarRuleOption = {},
): SolarTermSpan {
  const longitude = solarLongitudeDeg(julianDay, { solarRule });
  const index = termIndexOfLongitude(longitude);
  const current = solarTerms[index]!;
  const next = solarTerms[(index + 1) % 24]!;
  const spanFrom = (startJd: number, endJd: number): SolarTermSpan => ({
    index,
    current: current.name,
    startJd,
    next: next.name,
    endJd,
  });
  if (solarRule === 'solar-meeus-lp/1') {
    return spanFrom(
      solarTermCrossingJd(current.longitude, julianDay, { solarRule }),
      solarTermCrossingJd(next.longitude, julianDay + 1, { solarRule }),
    );
  }
  const year = solarYearOf(julianDay, longitude);
  return spanFrom(termStartJd(year, index), termStartJd(year, index + 1));
}

function termIndexOfLongitude(longitude: number): number {
  return Math.floor(wrapDegrees(longitude - 315) / 15);
}

/** The solar year of a Julian day on which the Sun has reached the longitude. */
function solarYearOf(julianDay: number, longitude: number): number {
  const sinceLichun = daysForDegrees(wrapDegrees(longitude - 315));
  return 2000 + Math.round((julianDay - sinceLichun - expectedStartJd(2000, 0)) / meanYearDays);
}

/**
 * Term n of a solar year, counted from 立春; beyond 23 and below 0 the count runs on into the
 * neighbouring years.
 */
export function solarTermOccurrence(
  year: number,
  n: number,
  offsetMinutes: number,
  offsetAt?: OffsetAt,
): SolarTermTime {
  const termYear = year + Math.floor(n / 24);
  const index = floorMod(n, 24);
  const { name, longitude } = solarTerms[index]!;
  const julianDay = termStartJd(termYear, index);
  const startMs = dateTimeFromJulianDay(julianDay);
  const localStart = readingAt(
    dateTimeFromJulianDayToMinute(julianDay),
    offsetAt?.(startMs) ?? offsetMinutes,
  );
  return { index, year: termYear, name, longitude, julianDay, startMs, localStart };
}

/** The term that many terms later, or earlier for a negative count. */
export function shiftedTerm(
  term: SolarTermTime,
  count: number,
  offsetMinutes: number,
  offsetAt?: OffsetAt,
): SolarTermTime {
  return solarTermOccurrence(term.year, term.index + count, offsetMinutes, offsetAt);
}

/** The term that holds the instant. */
export function solarTermOccurrenceAt(
  instantMs: number,
  offsetMinutes: number,
  offsetAt?: OffsetAt,
): SolarTermTime {
  const julianDay = julianDayOf(instantMs);
  const longitude = solarLongitudeDeg(julianDay);
  const year = solarYearOf(julianDay, longitude);
  return solarTermOccurrence(year, termIndexOfLongitude(longitude), offsetMinutes, offsetAt);
}

/** All 24 terms of a solar year, from 立春 to the 大寒 of the January after. */
export function solarTermsOfYear(
  year: number,
  offsetMinutes: number,
  offsetAt?: OffsetAt,
): readonly SolarTermTime[] {
  return Object.freeze(
    solarTerms.map((_, n) => solarTermOccurrence(year, n, offsetMinutes, offsetAt)),
  );
}

/** The calendar day on which a term begins where its local start was read. */
export function localDateOfTerm({ localStart }: SolarTermTime): GregorianDate {
  const { year, month, day } = localStart;
  return { year, month, day };
}

/** The year whose 立春 was the last before the instant. */
export function lichunYearOf(instantMs: number): number {
  const { year } = readingAt(instantMs, 0);
  return julianDayOf(instantMs) >= termStartJd(year, 0) ? year : year - 1;
}
