/*
 * Puts together the almanac of one local day and keeps recent ones for reuse. dayTimeline checks
 * the settings, finds the local noon and last second of the day, and reads the pillars, Moon and
 * solar term at those instants; the division into hours comes from dayDivision. dayTimelineFor
 * stands before it with a map that holds for one clock and one set of settings.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { formatHourMinute, readingAt } from './clock-reading.ts';
import {
  type DayDivision,
  dayClockOf,
  dayDivision,
  lastSecondOf,
  noonOf,
  type TimelineSettings,
} from './day-division.ts';
import { type DayOfficers, dayOfficersOf } from './day-officers.ts';
import { dayNumberOf, type GregorianDate } from './gregorian.ts';
import { dateTimeFromJulianDay, dateTimeFromJulianDayToMinute, julianDayOf } from './julian-day.ts';
import { type LunarDate, lunarDateFromGregorian } from './lunar-date.ts';
import { moonPhaseAt, moonPhaseName } from './moon.ts';
import { type Observance, observancesOn } from './observances.ts';
import { pentadOfDay, splitTermIntoPentads } from './pentads.ts';
import { computePillars } from './pillars.ts';
import { solarTermAt } from './solar-terms.ts';
import type { ZoneClock } from './zone-clock.ts';

/** The almanac of one local day. */
export interface DayTimeline extends DayDivision {
  /**
   * Read at noon by the civil_00 policy whatever the user has set, so it stays the same when the
   * last segment counts to the next day.
   */
  readonly dayPillar: string;
  /**
   * Also read at noon: a year that turns at 16:27 shows from the next day on.
   */
  readonly yearPillar: string;
  /** As the day ends: a day on which a solar month begins has the new one. */
  readonly monthPillar: string;
  readonly nayin: string;
  readonly lunar: LunarDate;
  readonly term: DayTermInfo;
  readonly moonPhaseName: string;
  /**
   * At local noon, rounded to six decimals; the name of the phase is taken from the unrounded
   * value.
   */
  readonly moonElongation: number;
  readonly officers: DayOfficers;
  readonly observances: readonly Observance[];
}

export interface DayTermInfo {
  readonly current: string;
  readonly next: string;
  readonly daysSince: number;
  /**
   * 0 where the next term begins today after noon. One that begins before noon is already the
   * current term, with daysSince 0.
   */
  readonly daysToNext: number;
  /** The third of the current term to which the day belongs, from 0. */
  readonly pentad: number;
  readonly isTermDay: boolean;
  /** When the term of the day begins, as 16:27. */
  readonly localTime: string | undefined;
}

function checkSettings({ dayPolicy, longitudeE2 }: TimelineSettings): void {
  if (dayPolicy !== 'civil_00' && dayPolicy !== 'zi_23')
    throw new ArgumentError('unknown day policy', { value: dayPolicy });
  // Written as a negated <= so that NaN is refused too; a plain > would let it pass.
  if (longitudeE2 !== undefined && !(Math.abs(longitudeE2) <= 18000))
    throw new ArgumentError('longitude required', { value: longitudeE2 });
}

export function dayTimeline(
  clock: ZoneClock,
  date: GregorianDate,
  settings: TimelineSettings,
): DayTimeline {
  checkSettings(settings);
  const lunar = lunarDateFromGregorian(date.year, date.month, date.day);
  const dayNumber = dayNumberOf(date);
  const dayClock = dayClockOf(clock, date);
  const noonMs = noonOf(date, dayClock);
  // The offset is asked for at the instant itself, as noon and the last second may differ on a day
  // when clocks change.
  const pillarsAt = (instantMs: number) =>
    computePillars(instantMs, clock.offsetMinutesAt(instantMs), { pillarDayPolicy: 'civil_00' });
  const noon = pillarsAt(noonMs);
  const late = pillarsAt(lastSecondOf(date, dayClock));
  const { elongation } = moonPhaseAt(julianDayOf(noonMs));
  // A pair's index runs through 60, a multiple of 12, so the remainder is its branch: 甲辰 is 40,
  // which gives 4. The month comes from the late reading, so the officers of a day on which a
  // solar month begins already follow the new month.
  return {
    ...dayDivision(clock, date, settings),
    dayPillar: noon.dayPair.name,
    yearPillar: noon.yearPair.name,
    monthPillar: late.monthPair.name,
    nayin: noon.dayPair.nayin,
    lunar,
    term: termInfoOf(dayNumber, noonMs, dayClock.offsetAt),
    moonPhaseName: moonPhaseName(elongation),
    moonElongation: roundHalfAwayFromZero(elongation * 1e6) / 1e6,
    officers: dayOfficersOf(noon.dayPair.index % 12, late.monthPair.index % 12, dayNumber),
    observances: observancesOn(date.year, date.month, date.day),
  };
}

function termInfoOf(
  dayNumber: number,
  noonMs: number,
  offsetAt: (instantMs: number) => number,
): DayTermInfo {
  const { current, next, startJd, endJd } = solarTermAt(julianDayOf(noonMs));
  const localStart = (startsJd: number) =>
    readingAt(dateTimeFromJulianDayToMinute(startsJd), offsetAt(dateTimeFromJulianDay(startsJd)));
  // Day counts and the time shown come from the same readings, so they agree even when a term
  // begins close to midnight.
  const starts = [localStart(startJd), localStart(endJd)];
  const [currentDay, nextDay] = starts.map(dayNumberOf) as [number, number];
  const pentads = splitTermIntoPentads({ julianDay: startJd }, { julianDay: endJd }, offsetAt);
  // Either start can fall on this day: the current term's before noon, or the next one's after it.
  const today = starts.find((start) => dayNumberOf(start) === dayNumber);
  return {
    current,
    next,
    daysSince: dayNumber - currentDay,
    daysToNext: nextDay - dayNumber,
    pentad: pentadOfDay(dayNumber, pentads),
    isTermDay: today !== undefined,
    localTime: today && formatHourMinute(today),
  };
}

/** The timelines that one page has asked for, and what they depend on. */
export interface DayTimelineCache {
  readonly clock: ZoneClock;
  readonly settings: TimelineSettings;
  /**
   * By day number, in the order of insertion. Clock and settings aren't part of the key, so other
   * ones need a new cache.
   */
  readonly timelines: Map<number, DayTimeline>;
}

export function createDayTimelineCache(
  clock: ZoneClock,
  settings: TimelineSettings,
): DayTimelineCache {
  return { clock, settings, timelines: new Map() };
}

const cacheLimit = 32;

export function dayTimelineFor(cache: DayTimelineCache, date: GregorianDate): DayTimeline {
  const { clock, settings, timelines } = cache;
  const dayNumber = dayNumberOf(date);
  const known = timelines.get(dayNumber);
  if (known) return known;
  // A Map lists its keys in the order of insertion, so the first is the one stored longest ago,
  // not the one least used.
  const [oldest] = timelines.keys();
  if (timelines.size >= cacheLimit && oldest !== undefined) timelines.delete(oldest);
  // If this throws, nothing is stored, and the same date is computed again when next asked for.
  const timeline = dayTimeline(clock, date, settings);
  timelines.set(dayNumber, timeline);
  return timeline;
}
