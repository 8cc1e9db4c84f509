import {
  type ClockReading,
  instantOfReading,
  readingAt,
  readingOn,
} from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { type LunarDate, lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { pentadOfDay, splitTermIntoPentads } from '#calendar/pentads.ts';
import { computePillars, type FourPillars } from '#calendar/pillars.ts';
import {
  type OffsetAt,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrenceAt,
} from '#calendar/solar-terms.ts';

/** A moment by the clocks of those who look at the picture. */
export interface ClockMoment {
  readonly instantMs: number;
  readonly offsetMinutes: number;
  /** Of the same clocks at other times of the year. */
  readonly offsetAt?: OffsetAt | undefined;
}

/** All that the calendar says of the moment in a picture. */
export interface WallpaperSceneTime extends ClockMoment {
  readonly local: ClockReading;
  readonly lunar: LunarDate;
  readonly pillars: FourPillars;
  readonly term: SolarTermTime;
  readonly nextTerm: SolarTermTime;
  /** The third of the term, from 0. */
  readonly pentad: number;
}

/** Refuses dates that the lunar calendar doesn't cover. */
export function sceneTimeOf(
  local: ClockReading,
  offsetMinutes: number,
  offsetAt: OffsetAt = () => offsetMinutes,
): WallpaperSceneTime {
  const instantMs = instantOfReading(local, offsetMinutes);
  const term = solarTermOccurrenceAt(instantMs, offsetMinutes, offsetAt);
  const nextTerm = shiftedTerm(term, 1, offsetMinutes, offsetAt);
  const pentads = splitTermIntoPentads(term, nextTerm, offsetAt);
  return {
    instantMs,
    offsetMinutes,
    offsetAt,
    local,
    lunar: lunarDateFromGregorian(local.year, local.month, local.day),
    pillars: computePillars(instantMs, offsetMinutes, { pillarDayPolicy: 'civil_00' }),
    term,
    nextTerm,
    pentad: pentadOfDay(dayNumberOf(local), pentads),
  };
}

/** To the minute, as clocks show it. */
export function sceneTimeFromMoment({
  instantMs,
  offsetMinutes,
  offsetAt,
}: ClockMoment): WallpaperSceneTime {
  const local = readingAt(instantMs, offsetMinutes);
  return sceneTimeOf(readingOn(local, local.hour, local.minute), offsetMinutes, offsetAt);
}

const offsetOf = ({ offsetMinutes, offsetAt }: ClockMoment, instantMs: number): number =>
  offsetAt?.(instantMs) ?? offsetMinutes;

/** What the clocks show at another instant; they may have been changed in between. */
export const clockAt = (moment: ClockMoment, instantMs: number): ClockReading =>
  readingAt(instantMs, offsetOf(moment, instantMs));

/** When the clocks show another time by day: they are changed at night. */
export const instantByDay = (moment: ClockMoment, reading: ClockReading): number =>
  instantOfReading(reading, offsetOf(moment, instantOfReading(reading, moment.offsetMinutes)));

/** 0 (子) to 11 (亥). */
export const doubleHourIndex = ({ local }: WallpaperSceneTime): number => hourBranchOf(local.hour);

export const hourOfDay = ({ local }: WallpaperSceneTime): number => local.hour + local.minute / 60;
