import { type ClockReading, instantOfReading, readingOn } from '#calendar/clock-reading.ts';
import {
  addDays,
  dayNumberOf,
  type GregorianDate,
  gregorianDateText,
} from '#calendar/gregorian.ts';
import { type LunarDate, lunarDateIfKnown } from '#calendar/lunar-date.ts';
import { pentadOfDay, splitTermIntoPentads } from '#calendar/pentads.ts';
import { computePillars, type FourPillars } from '#calendar/pillars.ts';
import { type SolarTermTime, shiftedTerm, solarTermOccurrenceAt } from '#calendar/solar-terms.ts';

/** One leaf of the pad. Its day begins at 23:00, wherever the user's own days begin. */
export interface TearPage {
  readonly date: GregorianDate;
  /** 2026-03-25 */
  readonly ymd: string;
  /** Year and month by the noon of the page, since either may turn in the night. */
  readonly pillars: FourPillars;
  /** None outside of the years that the table of the lunar calendar covers. */
  readonly lunarDate: LunarDate | undefined;
  readonly term: SolarTermTime;
  /** The third of the term, from 0. */
  readonly pentad: number;
  /** From here on the next page is shown. */
  readonly endsAtMs: number;
}

export function buildTearPage(instantMs: number, offsetMinutes: number): TearPage {
  const { pillarDate: date } = computePillars(instantMs, offsetMinutes, {
    pillarDayPolicy: 'zi_23',
  });
  const at = (reading: ClockReading) => instantOfReading(reading, offsetMinutes);
  const pillars = computePillars(at(readingOn(date, 12, 0)), offsetMinutes, {
    pillarDayPolicy: 'zi_23',
  });
  return {
    date,
    ymd: gregorianDateText(date),
    pillars,
    lunarDate: lunarDateIfKnown(date),
    ...termOf(date, at(readingOn(addDays(date, 1), 0, 0)), offsetMinutes),
    endsAtMs: at(readingOn(date, 23, 0)),
  };
}

/** A term that begins in the course of a day stands on that day's page already. */
function termOf(
  date: GregorianDate,
  midnightMs: number,
  offsetMinutes: number,
): Pick<TearPage, 'term' | 'pentad'> {
  const pentadsOf = (term: SolarTermTime) =>
    splitTermIntoPentads(term, shiftedTerm(term, 1, offsetMinutes), () => offsetMinutes);
  const today = dayNumberOf(date);
  let term = solarTermOccurrenceAt(midnightMs, offsetMinutes);
  // It may begin at that very midnight.
  if (dayNumberOf(term.localStart) > today) term = shiftedTerm(term, -1, offsetMinutes);
  return { term, pentad: pentadOfDay(today, pentadsOf(term)) };
}

/** How many leaves are still seen at the foot of the pad: 20 in January, none on the last day. */
export function padSheetCount({ date }: Pick<TearPage, 'date'>): number {
  const yearStart = (year: number) => dayNumberOf({ year, month: 1, day: 1 });
  const daysInYear = yearStart(date.year + 1) - yearStart(date.year);
  const leavesBelow = yearStart(date.year + 1) - dayNumberOf(date) - 1;
  return Math.ceil((20 * leavesBelow) / daysInYear);
}
