import { formatHourMinute } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate, isSameDate } from '#calendar/gregorian.ts';
import { dateTimeFromJulianDay, dateTimeFromJulianDayToMinute } from '#calendar/julian-day.ts';
import {
  firstDayNumber,
  type LunarDate,
  lastDayNumber,
  lunarDateFromGregorian,
} from '#calendar/lunar-date.ts';
import { lichunJulianDay } from '#calendar/pillars.ts';
import { yearPairOf, type ZodiacAnimal } from '#calendar/sexagenary.ts';
import { currentSolarRule } from '#calendar/solar-longitude.ts';
import type { BirthClock } from './birth-clock.ts';

/** What is worth a word about the year that a birth counts in. */
export type YearNote =
  | 'none'
  | 'yearOnly'
  | 'beforeLichunDay'
  | 'lichunDayNoHour'
  | 'lichunDayWithHour'
  | 'afterLichunBeforeLunarNewYear';

/**
 * The year that a birth counts in. It begins with 立春 early in February, neither on 1 January nor
 * with the lunar year.
 */
export interface NatalYearDecision {
  readonly year: number;
  /** When 立春 was on the clocks of the birthplace, 23:19; from the day on. */
  readonly lichunTime?: string;
  readonly bornBeforeLichun: boolean;
  readonly onLichunDay?: boolean;
  /** Nothing where the lunar calendar isn't known. */
  readonly lunarYear?: number | undefined;
  readonly lunarYearAnimal?: ZodiacAnimal | undefined;
  readonly note: YearNote;
}

/** For a birth of which no day is known. Of February most belongs to the new year. */
export function decideYearByMonth(year: number, month: number | undefined): NatalYearDecision {
  if (month === undefined) return { year, bornBeforeLichun: false, note: 'yearOnly' };
  const bornBeforeLichun = month === 1;
  return { year: bornBeforeLichun ? year - 1 : year, bornBeforeLichun, note: 'none' };
}

/** The instant is that of the birth or, where no hour is known, the noon of its day. */
export function decideYearByDay(
  date: GregorianDate,
  instantMs: number,
  clock: BirthClock,
  { hasHour }: { readonly hasHour: boolean },
): NatalYearDecision {
  const lichunJd = lichunJulianDay(date.year, currentSolarRule);
  const lichun = clock.toLocal(dateTimeFromJulianDayToMinute(lichunJd));
  const onLichunDay = isSameDate(date, lichun);
  const bornBeforeLichun = instantMs < dateTimeFromJulianDay(lichunJd);
  const year = bornBeforeLichun ? date.year - 1 : date.year;
  const lunarYear = lunarDateOf(date)?.year;

  let note: YearNote = 'none';
  if (onLichunDay) note = hasHour ? 'lichunDayWithHour' : 'lichunDayNoHour';
  else if (bornBeforeLichun) note = hasHour ? 'none' : 'beforeLichunDay';
  else if (lunarYear !== undefined && lunarYear < year) note = 'afterLichunBeforeLunarNewYear';

  return {
    year,
    lichunTime: formatHourMinute(lichun),
    bornBeforeLichun,
    onLichunDay,
    lunarYear,
    lunarYearAnimal: lunarYear === undefined ? undefined : yearPairOf(lunarYear).animal,
    note,
  };
}

/** Nothing for the few days that lie outside the lunar calendar. */
function lunarDateOf(date: GregorianDate): LunarDate | undefined {
  const dayNumber = dayNumberOf(date);
  const isCovered = dayNumber >= firstDayNumber && dayNumber <= lastDayNumber;
  return isCovered ? lunarDateFromGregorian(date.year, date.month, date.day) : undefined;
}
