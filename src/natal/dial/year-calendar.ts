import {
  dayIndexOf,
  dayNumberOf,
  daysInYear,
  monthLength,
  twoDigits,
} from '#calendar/gregorian.ts';
import {
  firstDayNumber,
  type LunarDate,
  lunarDateFromGregorian,
  lunarMonthsOfYear,
} from '#calendar/lunar-date.ts';

export type DayLunarDate = Pick<LunarDate, 'year' | 'month' | 'day' | 'isLeapMonth'>;

export interface SolarMonth {
  /** 1 to 12. */
  readonly month: number;
  /** Counted from 0 on 1 January. */
  readonly firstDay: number;
  readonly days: number;
}

/** The part of a lunar month that lies in a year, as it stands on the dial. */
export interface LunarSpan {
  /** The same for the same month of another year: "0:04L". */
  readonly key: string;
  /** In days of the year; a fraction while it moves to another year's place. */
  readonly start: number;
  readonly length: number;
  readonly days: number;
  /** Nothing for the few days before the lunar calendar begins. */
  readonly first: DayLunarDate | undefined;
  readonly opacity?: number;
}

/** One Gregorian year as a ring of days, with the lunar calendar of the same days. */
export interface YearCalendar {
  readonly year: number;
  readonly days: number;
  readonly solarMonths: readonly SolarMonth[];
  readonly lunarSpans: readonly LunarSpan[];
  /** By the day of the year. */
  readonly lunarDates: readonly (DayLunarDate | undefined)[];
}

const calendars = new Map<number, YearCalendar>();

export function yearCalendarOf(year: number): YearCalendar {
  let calendar = calendars.get(year);
  if (!calendar) {
    calendar = makeYearCalendar(year);
    calendars.set(year, calendar);
  }
  return calendar;
}

export function makeYearCalendar(year: number): YearCalendar {
  const days = daysInYear(year);
  const lunarSpans = lunarSpansOf(year, days);
  return {
    year,
    days,
    solarMonths: Array.from({ length: 12 }, (_, index) => ({
      month: index + 1,
      firstDay: dayIndexOf(year, index + 1, 1),
      days: monthLength(year, index + 1),
    })),
    lunarSpans,
    lunarDates: lunarSpans.flatMap(({ first, days: length }) =>
      Array.from({ length }, (_, index) => first && { ...first, day: first.day + index }),
    ),
  };
}

function lunarSpansOf(year: number, days: number): LunarSpan[] {
  const spans: LunarSpan[] = [];
  // Only the January of 1900 begins before the lunar calendar.
  let start = Math.max(0, firstDayNumber - dayNumberOf({ year, month: 1, day: 1 }));
  if (start > 0)
    spans.push({ key: 'blank', start: 0, length: start, days: start, first: undefined });

  const first = lunarDateFromGregorian(year, 1, start + 1);
  const months = [first.year, first.year + 1].flatMap((lunarYear) =>
    lunarMonthsOfYear(lunarYear).map((month) => ({ ...month, lunarYear })),
  );
  let place = months.findIndex(
    ({ month, isLeap }) => month === first.month && isLeap === first.isLeapMonth,
  );
  let { day } = first;
  while (start < days) {
    const { lunarYear, month, isLeap, days: monthDays } = months[place++]!;
    const length = Math.min(monthDays - day + 1, days - start);
    const key = `${lunarYear - year}:${twoDigits(month)}${isLeap ? 'L' : ''}`;
    const date = { year: lunarYear, month, day, isLeapMonth: isLeap };
    spans.push({ key, start, length, days: length, first: date });
    start += length;
    day = 1;
  }
  return spans;
}
