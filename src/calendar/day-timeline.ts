import { ArgumentError } from '#base/argument-error.ts';
import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { bisect } from './bisect.ts';
import {
  type ClockReading,
  formatHourMinute,
  msPerDay,
  msPerMinute,
  readingAt,
  readingOn,
  wallMsOf,
} from './clock-reading.ts';
import { type DayOfficers, dayOfficersOf, spiritOf } from './day-officers.ts';
import { addDays, dayNumberOf, type GregorianDate, isSameDate } from './gregorian.ts';
import { dateTimeFromJulianDay, dateTimeFromJulianDayToMinute, julianDayOf } from './julian-day.ts';
import {
  firstDayNumber,
  type LunarDate,
  lastDayNumber,
  lunarDateFromGregorian,
} from './lunar-date.ts';
import { moonPhaseAt, moonPhaseName } from './moon.ts';
import { type Observance, observancesOn } from './observances.ts';
import { computePillars, type DayPolicy } from './pillars.ts';
import {
  type Branch,
  branches,
  dayPairIndex,
  type Stem,
  sexagenaryPairOf,
  stems,
} from './sexagenary.ts';
import { solarTermAt } from './solar-terms.ts';
import { solarTimeOffsetSeconds } from './solar-time.ts';
import type { ZoneClock } from './zone-clock.ts';

/** The almanac of one local day. */
export interface DayTimeline {
  readonly dayPillar: string;
  readonly yearPillar: string;
  /** As the day ends: a day on which a solar month begins has the new one. */
  readonly monthPillar: string;
  readonly nayin: string;
  readonly lunar: LunarDate;
  readonly term: DayTermInfo;
  readonly moonPhaseName: string;
  readonly moonElongation: number;
  readonly officers: DayOfficers;
  readonly segments: readonly TimelineSegment[];
  readonly observances: readonly Observance[];
  readonly standardOffsetMinutes: number;
  /** What summer time adds to the standard offset. */
  readonly summerOffsetMinutes: number;
  /** Apparent solar time minus standard time; 0 for a user who lives by the clock. */
  readonly solarDeltaSeconds: number;
}

export interface DayTermInfo {
  readonly current: string;
  readonly next: string;
  readonly daysSince: number;
  readonly daysToNext: number;
  readonly isTermDay: boolean;
  /** When the term of the day begins, as 16:27. */
  readonly localTime: string | undefined;
}

/** A double-hour of the day, or the half of 子 on one side of midnight. */
export interface TimelineSegment {
  /** hour-0 to hour-11, and night-zi for the hour before midnight. */
  readonly key: string;
  readonly branch: Branch;
  readonly stem: Stem;
  readonly pillar: string;
  readonly dayPillar: string;
  readonly huangdao: string;
  readonly isHuangdao: boolean;
  readonly isNextDay: boolean;
  /** Since the timeline's midnight by the clock on the wall. */
  readonly startSeconds: number;
  readonly endSeconds: number;
  readonly startOffsetMinutes: number;
  readonly endOffsetMinutes: number;
  readonly startMs: number;
  readonly endMs: number;
}

export interface DayRecordOptions {
  /** The offset without summer time: double-hours don't follow that. */
  readonly standardOffsetMinutes: number;
  readonly offsetAt: (instantMs: number) => number;
  readonly dayPolicy: DayPolicy;
  /** Divides the day by the Sun at this longitude, in hundredths of a degree. */
  readonly apparentLongitudeE2?: number | undefined;
}

/** One calendar day, with its own thirteen segments only. */
export function computeDayRecord(
  date: GregorianDate,
  { standardOffsetMinutes, offsetAt, dayPolicy, apparentLongitudeE2 }: DayRecordOptions,
): DayTimeline {
  if (dayPolicy !== 'civil_00' && dayPolicy !== 'zi_23') {
    throw new ArgumentError('unknown day policy', { value: dayPolicy });
  }
  if (!(Math.abs(standardOffsetMinutes) <= 1440)) {
    throw new ArgumentError('standard offset required', { value: standardOffsetMinutes });
  }
  if (apparentLongitudeE2 !== undefined && !(Math.abs(apparentLongitudeE2) <= 18000)) {
    throw new ArgumentError('longitude required', { value: apparentLongitudeE2 });
  }
  const checkedOffsetAt = (instantMs: number) => {
    const offset = offsetAt(instantMs);
    if (Math.abs(offset) <= 1440) return offset;
    throw new ArgumentError('invalid timezone offset', { value: offset });
  };

  const lunar = lunarDateFromGregorian(date.year, date.month, date.day);
  const dayNumber = dayNumberOf(date);
  const clock = { standardOffsetMinutes, offsetAt: checkedOffsetAt };
  // Where clocks skip noon, it is an hour later; where they skip the last second, an hour earlier.
  const noonMs = Math.max(...instantsOfReading(readingOn(date, 12), clock));
  const lateMs = Math.min(...instantsOfReading(readingOn(date, 23, 59, 59), clock));
  if (!isSameDate(readingAt(noonMs, checkedOffsetAt(noonMs)), date)) {
    throw new ArgumentError('nonexistent local time/date', { value: date });
  }
  const pillarsAt = (instantMs: number) =>
    computePillars(instantMs, checkedOffsetAt(instantMs), { pillarDayPolicy: 'civil_00' });
  const noon = pillarsAt(noonMs);
  const late = pillarsAt(lateMs);
  const { elongation } = moonPhaseAt(julianDayOf(noonMs));
  const solarDeltaSeconds =
    apparentLongitudeE2 === undefined
      ? 0
      : solarTimeOffsetSeconds(noonMs, apparentLongitudeE2, standardOffsetMinutes);

  return {
    dayPillar: noon.dayPair.name,
    yearPillar: noon.yearPair.name,
    monthPillar: late.monthPair.name,
    nayin: noon.dayPair.nayin,
    lunar,
    term: termInfoOf(dayNumber, noonMs, checkedOffsetAt),
    moonPhaseName: moonPhaseName(elongation),
    moonElongation: roundHalfAwayFromZero(elongation * 1e6) / 1e6,
    officers: dayOfficersOf(noon.dayPair.index % 12, late.monthPair.index % 12, dayNumber),
    segments: segmentsOf(date, { ...clock, dayPolicy, solarDeltaSeconds }),
    observances: observancesOn(date.year, date.month, date.day),
    standardOffsetMinutes,
    summerOffsetMinutes: checkedOffsetAt(noonMs) - standardOffsetMinutes,
    solarDeltaSeconds,
  };
}

type DayClock = Pick<DayRecordOptions, 'standardOffsetMinutes' | 'offsetAt'>;

/** The instant of a reading, twice; two different ones where the clock skips it. */
function instantsOfReading(
  reading: ClockReading,
  { standardOffsetMinutes, offsetAt }: DayClock,
): [number, number] {
  const wallMs = wallMsOf(reading);
  const corrected = (instantMs: number) => wallMs - offsetAt(instantMs) * msPerMinute;
  let instantMs = wallMs - standardOffsetMinutes * msPerMinute;
  for (let round = 0; round < 4; round++) instantMs = corrected(instantMs);
  return [instantMs, corrected(instantMs)];
}

function termInfoOf(
  dayNumber: number,
  noonMs: number,
  offsetAt: (instantMs: number) => number,
): DayTermInfo {
  const { current, next, startJd, endJd } = solarTermAt(julianDayOf(noonMs));
  const localStart = (startsJd: number) =>
    readingAt(dateTimeFromJulianDayToMinute(startsJd), offsetAt(dateTimeFromJulianDay(startsJd)));
  const starts = [localStart(startJd), localStart(endJd)];
  const [currentDay, nextDay] = starts.map(dayNumberOf) as [number, number];
  const today = starts.find((start) => dayNumberOf(start) === dayNumber);
  return {
    current,
    next,
    daysSince: dayNumber - currentDay,
    daysToNext: nextDay - dayNumber,
    isTermDay: today !== undefined,
    localTime: today && formatHourMinute(today),
  };
}

interface SegmentOptions extends DayClock {
  readonly dayPolicy: DayPolicy;
  readonly solarDeltaSeconds: number;
}

function segmentsOf(date: GregorianDate, options: SegmentOptions): TimelineSegment[] {
  const { standardOffsetMinutes, offsetAt, dayPolicy, solarDeltaSeconds } = options;
  const dayNumber = dayNumberOf(date);
  const midnight = wallMsOf(readingOn(date));
  const instantOfHour = (hour: number) =>
    midnight + (hour * 3600 - solarDeltaSeconds - standardOffsetMinutes * 60) * 1000;

  return Array.from({ length: 13 }, (_, i) => {
    const isNight = i === 12;
    const branch = i % 12;
    const startMs = instantOfHour(i === 0 ? 0 : 2 * i - 1);
    const endMs = instantOfHour(isNight ? 24 : 2 * i + 1);
    const startOffsetMinutes = offsetAt(startMs);
    const endOffsetMinutes = offsetAt(endMs);
    const isNextDay = isNight && dayPolicy === 'zi_23';
    const day = sexagenaryPairOf(dayPairIndex(dayNumber + (isNextDay ? 1 : 0)));
    // The hour before midnight has the stem of the next day's 子, whichever day it counts for.
    const stemDay = dayPairIndex(dayNumber + (isNight ? 1 : 0));
    const stem = stems[(branch + 2 * (stemDay % 10)) % 10]!;
    const spirit = spiritOf(branch, day.index % 12);
    return {
      key: isNight ? 'night-zi' : `hour-${branch}`,
      branch: branches[branch]!,
      stem,
      pillar: stem + branches[branch]!,
      dayPillar: day.name,
      huangdao: spirit.name,
      isHuangdao: spirit.isHuangdao,
      isNextDay,
      startSeconds: (startMs + startOffsetMinutes * msPerMinute - midnight) / 1000,
      endSeconds: (endMs + endOffsetMinutes * msPerMinute - midnight) / 1000,
      startOffsetMinutes,
      endOffsetMinutes,
      startMs,
      endMs,
    };
  });
}

export interface TimelineSettings {
  readonly dayPolicy: DayPolicy;
  readonly apparentSolarTime: boolean;
  /** Of the user's place, in hundredths of a degree; without it the clock divides the day. */
  readonly longitudeE2?: number | undefined;
}

export function dayRecord(
  clock: ZoneClock,
  date: GregorianDate,
  { dayPolicy, apparentSolarTime, longitudeE2 }: TimelineSettings,
): DayTimeline {
  return computeDayRecord(date, {
    standardOffsetMinutes: clock.standardOffsetMinutes(date),
    offsetAt: (instantMs) => clock.offsetMinutesAt(instantMs),
    dayPolicy,
    apparentLongitudeE2: apparentSolarTime ? longitudeE2 : undefined,
  });
}

/**
 * The day with all segments that touch it. Where clocks are set to summer time or the Sun divides
 * the day, these include some of the days around it.
 */
export function dayTimeline(
  clock: ZoneClock,
  date: GregorianDate,
  settings: TimelineSettings,
): DayTimeline {
  const record = dayRecord(clock, date, settings);
  const dayStart = startOfDay(clock, date);
  const dayEnd = startOfDay(clock, addDays(date, 1));
  const midnight = wallMsOf(readingOn(date));
  const secondsSinceMidnight = (instantMs: number) =>
    (wallMsOf(clock.toLocal(instantMs)) - midnight) / 1000;

  const recordAt = (instantMs: number) => {
    const dateThen = clock.localDate(instantMs);
    const dayNumber = dayNumberOf(dateThen);
    const isServed = dayNumber >= firstDayNumber && dayNumber <= lastDayNumber;
    return isServed ? dayRecord(clock, dateThen, settings) : undefined;
  };
  const previous = recordAt(dayStart - 1000);
  const next = recordAt(dayEnd);
  const segments = [
    ...(previous ? segmentsUntil(record, previous) : []),
    ...segmentsUntil(next, record),
    ...(next?.segments ?? []),
  ]
    .filter(({ startMs, endMs }) => startMs < dayEnd && endMs > dayStart)
    .map((segment) => ({
      ...segment,
      startSeconds: secondsSinceMidnight(segment.startMs),
      endSeconds: secondsSinceMidnight(segment.endMs),
    }))
    .sort((a, b) => a.startMs - b.startMs);
  return { ...record, segments };
}

/** The first instant of a date, also where clocks skip its midnight. */
function startOfDay(clock: ZoneClock, date: GregorianDate): number {
  const instantMs = clock.fromLocal(readingOn(date));
  const hasBegun = (atMs: number) => dayNumberOf(clock.toLocal(atMs)) >= dayNumberOf(date);
  if (!hasBegun(instantMs - 1)) return instantMs;
  return Math.round(bisect(hasBegun, instantMs - msPerDay, instantMs));
}

/**
 * A day's segments up to the day after. The days don't always meet by themselves: the Sun's noon
 * wanders by seconds, and some nights a zone changes its standard time.
 */
function segmentsUntil(
  next: DayTimeline | undefined,
  { segments }: DayTimeline,
): readonly TimelineSegment[] {
  const start = next?.segments[0];
  if (!start) return segments;
  const before = segments.filter(({ startMs }) => startMs < start.startMs);
  const last = before.at(-1);
  if (!last) return [];
  const { startMs: endMs, startOffsetMinutes: endOffsetMinutes } = start;
  return [...before.slice(0, -1), { ...last, endMs, endOffsetMinutes }];
}

/** The timelines that one page has asked for, and what they depend on. */
export interface DayTimelineCache {
  readonly clock: ZoneClock;
  readonly settings: TimelineSettings;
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
  const [oldest] = timelines.keys();
  if (timelines.size >= cacheLimit && oldest !== undefined) timelines.delete(oldest);
  const timeline = dayTimeline(clock, date, settings);
  timelines.set(dayNumber, timeline);
  return timeline;
}
