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
import { type SolarTermTime, shiftedTerm, solarTermOccurrenceAt } from '#calendar/solar-terms.ts';

/** All that the calendar says of the moment in a picture. */
export interface WallpaperSceneTime {
  readonly instantMs: number;
  readonly offsetMinutes: number;
  readonly local: ClockReading;
  readonly lunar: LunarDate;
  readonly pillars: FourPillars;
  readonly term: SolarTermTime;
  readonly nextTerm: SolarTermTime;
  /** The third of the term, from 0. */
  readonly pentad: number;
}

/** Refuses dates that the lunar calendar doesn't cover. */
export function sceneTimeOf(local: ClockReading, offsetMinutes: number): WallpaperSceneTime {
  const instantMs = instantOfReading(local, offsetMinutes);
  const term = solarTermOccurrenceAt(instantMs, offsetMinutes);
  const nextTerm = shiftedTerm(term, 1, offsetMinutes);
  const pentads = splitTermIntoPentads(term, nextTerm, () => offsetMinutes);
  return {
    instantMs,
    offsetMinutes,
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
}: Pick<WallpaperSceneTime, 'instantMs' | 'offsetMinutes'>): WallpaperSceneTime {
  const local = readingAt(instantMs, offsetMinutes);
  return sceneTimeOf(readingOn(local, local.hour, local.minute), offsetMinutes);
}

/** 0 (子) to 11 (亥). */
export const doubleHourIndex = ({ local }: WallpaperSceneTime): number => hourBranchOf(local.hour);

export const hourOfDay = ({ local }: WallpaperSceneTime): number => local.hour + local.minute / 60;
