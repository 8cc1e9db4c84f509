import { ArgumentError } from '#base/argument-error.ts';
import {
  dayNumberOf,
  type GregorianDate,
  gregorianFromDayNumber,
  isRealDate,
} from './gregorian.ts';
import { lunarYears } from './lunar-years.data.ts';

/** Versions of the year table. A stored sign names the one it was made with. */
const lunarRules = ['lunar-hko/2', 'lunar-table/1'] as const;
export type LunarRule = (typeof lunarRules)[number];
const currentLunarRule: LunarRule = 'lunar-hko/2';

export interface LunarRuleOption {
  readonly rule?: LunarRule;
}

export interface LunarDate {
  readonly year: number;
  /** 1 to 12; a leap month has the number of the month it follows. */
  readonly month: number;
  readonly day: number;
  readonly isLeapMonth: boolean;
  /** 闰二月 */
  readonly monthLabel: string;
  /** 初一 */
  readonly dayLabel: string;
}

export interface LunarMonth {
  readonly month: number;
  readonly isLeap: boolean;
  readonly days: number;
}

const firstLunarYear = 1900;
const lastLunarYear = 2100;
/** 1900-01-31, the first day of the first lunar year. */
export const firstDayNumber = 2415051;
/** 2100-12-31; the last lunar year runs on, but isn't served beyond it. */
export const lastDayNumber = 2488434;

/** Four years that the older table had otherwise. */
const oldEntries: Readonly<Record<number, number>> = {
  1933: 0x06e95,
  1996: 0x055c0,
  2057: 0x06b20,
  2060: 0x0a2e0,
};

function checkLunarRule(rule: string): asserts rule is LunarRule {
  if (!(lunarRules as readonly string[]).includes(rule)) {
    throw new ArgumentError('未知农历表规则', { name: 'rule', value: rule });
  }
}

/**
 * The packed months of a year. Bits 0 to 3: the number of the leap month, or 0. Bits 15 down to 4:
 * whether month 1 to 12 has 30 days instead of 29. Bit 16: the same of the leap month.
 */
export function lunarYearInfo(year: number, rule: LunarRule = currentLunarRule): number {
  checkLunarRule(rule);
  const entry = lunarYears[year - firstLunarYear];
  if (entry === undefined) {
    throw new ArgumentError(`农历表仅覆盖 ${firstLunarYear}–${lastLunarYear}，收到 ${year}`);
  }
  return rule === 'lunar-table/1' ? (oldEntries[year] ?? entry) : entry;
}

export function lunarMonthDays(year: number, month: number): number {
  if (!(month >= 1 && month <= 12)) throw new ArgumentError(`非法农历月份: ${month}`);
  return daysWhere(lunarYearInfo(year) & (1 << (16 - month)));
}

function daysWhere(isLong: number): number {
  return isLong ? 30 : 29;
}

/** The months in the order of the calendar: a leap month follows the one it is named after. */
export function lunarMonthsOfYear(year: number): LunarMonth[] {
  return monthsOf(lunarYearInfo(year));
}

function monthsOf(entry: number): LunarMonth[] {
  const months: LunarMonth[] = [];
  for (let month = 1; month <= 12; month++) {
    months.push({ month, isLeap: false, days: daysWhere(entry & (1 << (16 - month))) });
    if (month === (entry & 0xf)) {
      months.push({ month, isLeap: true, days: daysWhere(entry & 0x10000) });
    }
  }
  return months;
}

function daysOf(entry: number): number {
  let longMonths = 0;
  // Each step takes away the lowest of the bits that are set.
  for (let bits = entry & 0xfff0; bits !== 0; bits &= bits - 1) longMonths += 1;
  return 12 * 29 + longMonths + ((entry & 0xf) === 0 ? 0 : daysWhere(entry & 0x10000));
}

/** The day numbers on which the lunar years begin, from 1900 on. */
export function yearStartsUnder(rule: LunarRule): readonly number[] {
  let start = firstDayNumber;
  return lunarYears.map((_, i) => {
    const thisStart = start;
    start += daysOf(lunarYearInfo(firstLunarYear + i, rule));
    return thisStart;
  });
}

const yearStarts: Readonly<Record<LunarRule, readonly number[]>> = {
  'lunar-hko/2': yearStartsUnder('lunar-hko/2'),
  'lunar-table/1': yearStartsUnder('lunar-table/1'),
};

/** Dates before 1900-01-31 and after 2100 have none. */
export const hasLunarDate = (date: GregorianDate): boolean =>
  dayNumberOf(date) >= firstDayNumber && dayNumberOf(date) <= lastDayNumber;

export function lunarDateFromGregorian(
  year: number,
  month: number,
  day: number,
  { rule = currentLunarRule }: LunarRuleOption = {},
): LunarDate {
  checkLunarRule(rule);
  const date = { year, month, day };
  if (!isRealDate(date)) throw new ArgumentError(`非法公历日期: ${year}-${month}-${day}`);
  const dayNumber = dayNumberOf(date);
  if (!hasLunarDate(date)) {
    throw new ArgumentError(
      `农历换算仅覆盖公历 1900-01-31 至 ${lastLunarYear}-12-31，收到 ${year}-${month}-${day}`,
    );
  }
  const starts = yearStarts[rule];
  // A lunar year begins in January or February of the Gregorian year with its number.
  const yearIndex = year - firstLunarYear - (dayNumber < starts[year - firstLunarYear]! ? 1 : 0);
  let daysLeft = dayNumber - starts[yearIndex]!;
  const lunarYear = firstLunarYear + yearIndex;
  const months = monthsOf(lunarYearInfo(lunarYear, rule));
  let i = 0;
  while (daysLeft >= months[i]!.days) daysLeft -= months[i++]!.days;
  const { month: lunarMonth, isLeap } = months[i]!;
  return {
    year: lunarYear,
    month: lunarMonth,
    day: daysLeft + 1,
    isLeapMonth: isLeap,
    monthLabel: lunarMonthLabel(lunarMonth, isLeap),
    dayLabel: lunarDayLabel(daysLeft + 1),
  };
}

/** Nothing in the years that the table doesn't know. */
export const lunarDateIfKnown = (date: GregorianDate): LunarDate | undefined =>
  hasLunarDate(date) ? lunarDateFromGregorian(date.year, date.month, date.day) : undefined;

/** The Gregorian day of a day in an ordinary month; days of leap months can't be asked for. */
export function gregorianFromLunarDate(year: number, month: number, day: number): GregorianDate {
  const monthDays = lunarMonthDays(year, month);
  if (!(day >= 1 && day <= monthDays)) {
    throw new ArgumentError(`非法农历日期: ${year}年${month}月${day}日`);
  }
  let dayNumber = yearStarts[currentLunarRule][year - firstLunarYear]! + day - 1;
  for (const earlier of lunarMonthsOfYear(year)) {
    if (earlier.month === month) break;
    dayNumber += earlier.days;
  }
  if (dayNumber > lastDayNumber) {
    const asked = `${year}年${lunarMonthLabel(month, false)}${lunarDayLabel(day)}`;
    throw new ArgumentError(`农历 ${asked} 晚于公历 ${lastLunarYear}-12-31，不推算`);
  }
  return gregorianFromDayNumber(dayNumber);
}

const monthNames = '正二三四五六七八九十冬腊';
const digits = '一二三四五六七八九';

export function lunarMonthLabel(month: number, isLeap: boolean): string {
  return `${isLeap ? '闰' : ''}${monthNames[month - 1]}月`;
}

export function lunarDayLabel(day: number): string {
  if (day === 10) return '初十';
  if (day === 20) return '二十';
  if (day === 30) return '三十';
  return `${'初十廿'[Math.floor(day / 10)]}${digits[(day % 10) - 1]}`;
}
