import { ArgumentError } from '#base/argument-error.ts';
import { bisect } from './bisect.ts';
import {
  type ClockReading,
  msPerDay,
  msPerMinute,
  readingAt,
  readingOn,
  wallMsOf,
} from './clock-reading.ts';
import { spiritOf } from './day-officers.ts';
import { addDays, dayNumberOf, type GregorianDate, isSameDate } from './gregorian.ts';
import { firstDayNumber, lastDayNumber } from './lunar-date.ts';
import type { DayPolicy } from './pillars.ts';
import {
  type Branch,
  branches,
  dayPairIndex,
  type Stem,
  sexagenaryPairOf,
  stems,
} from './sexagenary.ts';
import type { DaySpan } from './sky-day.ts';
import { solarTimeOffsetSeconds } from './solar-time.ts';
import type { ZoneClock } from './zone-clock.ts';

/** How a day is divided, which costs little beside the rest of its almanac. */
export interface DayDivision {
  /** All that touch the day, in their order. */
  readonly segments: readonly TimelineSegment[];
  readonly standardOffsetMinutes: number;
  /** What summer time adds to the standard offset. */
  readonly summerOffsetMinutes: number;
  /** Apparent solar time minus standard time; 0 for a user who lives by the clock. */
  readonly solarDeltaSeconds: number;
  readonly startMs: number;
  readonly endMs: number;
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

export interface TimelineSettings {
  readonly dayPolicy: DayPolicy;
  readonly apparentSolarTime: boolean;
  /** Of the user's place, in hundredths of a degree; without it the clock divides the day. */
  readonly longitudeE2?: number | undefined;
}

/** What a day is reckoned by. */
export interface DayClock {
  /** The offset without summer time: double-hours don't follow that. */
  readonly standardOffsetMinutes: number;
  readonly offsetAt: (instantMs: number) => number;
}

export const dayClockOf = (clock: ZoneClock, date: GregorianDate): DayClock => ({
  standardOffsetMinutes: clock.standardOffsetMinutes(date),
  offsetAt: (instantMs) => clock.offsetMinutesAt(instantMs),
});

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

/** Where clocks skip noon, it is an hour later. A date that a zone has skipped fails. */
export function noonOf(date: GregorianDate, clock: DayClock): number {
  const noonMs = Math.max(...instantsOfReading(readingOn(date, 12), clock));
  if (isSameDate(readingAt(noonMs, clock.offsetAt(noonMs)), date)) return noonMs;
  throw new ArgumentError('nonexistent local time/date', { value: date });
}

/** Where clocks skip the last second, it is an hour earlier. */
export const lastSecondOf = (date: GregorianDate, clock: DayClock): number =>
  Math.min(...instantsOfReading(readingOn(date, 23, 59, 59), clock));

interface OwnSegments {
  readonly segments: readonly TimelineSegment[];
  readonly noonMs: number;
  readonly solarDeltaSeconds: number;
}

const secondsPerDay = 86_400;

/** The same time of day, on the side of the clock where the neighbouring day has it. */
const onSideOf = (neighbour: number, deltaSeconds: number): number =>
  deltaSeconds + secondsPerDay * Math.round((neighbour - deltaSeconds) / secondsPerDay);

/** The thirteen segments that begin by the date's own reckoning. */
function ownSegments(
  clock: ZoneClock,
  date: GregorianDate,
  { dayPolicy, apparentSolarTime, longitudeE2 }: TimelineSettings,
  neighbour?: OwnSegments,
): OwnSegments {
  const dayClock = dayClockOf(clock, date);
  const { standardOffsetMinutes } = dayClock;
  const noonMs = noonOf(date, dayClock);
  const isSolar = apparentSolarTime && longitudeE2 !== undefined;
  const delta = isSolar ? solarTimeOffsetSeconds(noonMs, longitudeE2, standardOffsetMinutes) : 0;
  const solarDeltaSeconds = neighbour ? onSideOf(neighbour.solarDeltaSeconds, delta) : delta;
  const segments = segmentsOf(date, { ...dayClock, dayPolicy, solarDeltaSeconds });
  return { segments, noonMs, solarDeltaSeconds };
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

/**
 * Where clocks are set to summer time or the Sun divides the day, a day also has some of the
 * double-hours of the days around it.
 */
export function dayDivision(
  clock: ZoneClock,
  date: GregorianDate,
  settings: TimelineSettings,
): DayDivision {
  const own = ownSegments(clock, date, settings);
  const { startMs, endMs } = daySpanOf(clock, date);
  const midnight = wallMsOf(readingOn(date));
  const secondsSinceMidnight = (instantMs: number) =>
    (wallMsOf(clock.toLocal(instantMs)) - midnight) / 1000;

  const segmentsAt = (instantMs: number): readonly TimelineSegment[] => {
    const dateThen = clock.localDate(instantMs);
    const dayNumber = dayNumberOf(dateThen);
    const isServed = dayNumber >= firstDayNumber && dayNumber <= lastDayNumber;
    return isServed ? ownSegments(clock, dateThen, settings, own).segments : [];
  };
  const next = segmentsAt(endMs);
  const segments = [
    ...segmentsUntil(own.segments, segmentsAt(startMs - 1000)),
    ...segmentsUntil(next, own.segments),
    ...next,
  ]
    .filter((segment) => segment.startMs < endMs && segment.endMs > startMs)
    .map((segment) => ({
      ...segment,
      startSeconds: secondsSinceMidnight(segment.startMs),
      endSeconds: secondsSinceMidnight(segment.endMs),
    }))
    .sort((a, b) => a.startMs - b.startMs);
  const standardOffsetMinutes = clock.standardOffsetMinutes(date);
  return {
    segments,
    standardOffsetMinutes,
    summerOffsetMinutes: clock.offsetMinutesAt(own.noonMs) - standardOffsetMinutes,
    solarDeltaSeconds: own.solarDeltaSeconds,
    startMs,
    endMs,
  };
}

/** From one midnight to the next, as the clock has them. */
export const daySpanOf = (clock: ZoneClock, date: GregorianDate): DaySpan => ({
  startMs: startOfDay(clock, date),
  endMs: startOfDay(clock, addDays(date, 1)),
});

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
  next: readonly TimelineSegment[],
  segments: readonly TimelineSegment[],
): readonly TimelineSegment[] {
  const start = next[0];
  if (!start) return segments;
  const before = segments.filter(({ startMs }) => startMs < start.startMs);
  const last = before.at(-1);
  if (!last) return [];
  const { startMs: endMs, startOffsetMinutes: endOffsetMinutes } = start;
  return [...before.slice(0, -1), { ...last, endMs, endOffsetMinutes }];
}
