/*
 * Checks the lunar calendar against fixed dates in both directions, under the current and the
 * older table. It also pins the year table itself and the messages for dates that are refused.
 */
import { describe, expect, it } from 'vitest';
import {
  gregorianFromLunarDate,
  type LunarRule,
  lunarDateFromGregorian,
  lunarMonthsOfYear,
  lunarYearInfo,
} from './lunar-date.ts';
import { lunarYears } from './lunar-years.data.ts';

function lunarText(date: string, rule?: LunarRule): string {
  const [year, month, day] = date.split('-').map(Number) as [number, number, number];
  // Without a rule this passes undefined, so the default rule applies.
  const lunar = lunarDateFromGregorian(year, month, day, rule && { rule });
  return `${lunar.year} ${lunar.monthLabel}${lunar.dayLabel}`;
}

describe('lunar dates', () => {
  it('have the published table of years', () => {
    expect(lunarYears).toHaveLength(201);
    // A checksum: a change to any one entry shows up here, even in years that no date below
    // touches.
    expect(lunarYears.reduce((sum, entry) => sum + entry, 0)).toBe(8794732);
  });

  // Covers both ends of the range, days around leap months, and a February day that still belongs
  // to the lunar year before.
  it.each([
    ['1900-01-31', '1900 正月初一'],
    ['1914-11-17', '1914 十月初一'],
    ['2023-03-22', '2023 闰二月初一'],
    ['2023-04-20', '2023 三月初一'],
    ['2024-02-09', '2023 腊月三十'],
    ['2033-12-22', '2033 闰冬月初一'],
    ['2057-09-28', '2057 九月初一'],
    ['2100-12-31', '2100 腊月初一'],
  ])('%s is %s', (date, expected) => {
    expect(lunarText(date)).toBe(expected);
  });

  // One date from each year in oldEntries, where a month boundary lies one day apart.
  it.each([
    ['1933-07-22', '1933 闰五月三十', '1933 六月初一'],
    ['1996-07-15', '1996 五月三十', '1996 六月初一'],
    ['2057-09-28', '2057 九月初一', '2057 八月三十'],
    ['2060-04-30', '2060 四月初一', '2060 三月三十'],
  ])('%s differs under the older table', (date, current, old) => {
    expect([lunarText(date), lunarText(date, 'lunar-table/1')]).toEqual([current, old]);
  });

  it('lead back to the Gregorian calendar, past a leap month', () => {
    expect(gregorianFromLunarDate(2023, 2, 1)).toEqual({ year: 2023, month: 2, day: 20 });
    // Month 2 has 30 days and its leap month 29, so this is 59 days after 2023-02-20.
    expect(gregorianFromLunarDate(2023, 3, 1)).toEqual({ year: 2023, month: 4, day: 20 });
    expect(lunarMonthsOfYear(2023)[2]).toEqual({ month: 2, isLeap: true, days: 29 });
  });

  it.each([
    [() => lunarText('2023-02-29'), '非法公历日期: 2023-2-29'],
    [() => lunarText('2101-01-01'), '1900-01-31 至 2100-12-31，收到 2101-1-1'],
    [() => lunarText('1900-01-30'), '收到 1900-1-30'],
    [() => lunarText('2024-01-01', 'lunar-hko/1' as LunarRule), '未知农历表规则'],
    [() => lunarYearInfo(2101), '农历表仅覆盖 1900–2100，收到 2101'],
    [() => gregorianFromLunarDate(2024, 13, 1), '非法农历月份: 13'],
    [() => gregorianFromLunarDate(2024, 1, 30), '非法农历日期: 2024年1月30日'],
    [() => gregorianFromLunarDate(2100, 12, 2), '农历 2100年腊月初二 晚于公历 2100-12-31，不推算'],
  ])('refuse what the calendar lacks: %s', (ask, message) => {
    // A string given to toThrow need only be part of the message.
    expect(ask).toThrow(message);
  });
});
