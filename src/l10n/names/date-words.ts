import { type ClockReading, formatHourMinute } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate } from '#calendar/gregorian.ts';
import { localeFallbackTags } from '../app-locale.ts';
import { inOnePiece, keepTogether } from '../line-breaks.ts';
import type { Text } from '../text.ts';
import { chineseCountNumeral } from '../words/chinese-numeral.ts';

/** Whether the name of a locale, written with "_", is Chinese. */
export const isChineseLocaleTag = (tag: string): boolean => /^(zh|yue)(_|$)/.test(tag);

export const chineseDayOfMonth = (day: number): string =>
  `${day >= 1 && day <= 31 ? chineseCountNumeral(day) : day}日`;

/** The closest locale to a tag in which the browser can write dates. */
function supportedFormattingLocale(tag: string): string {
  const supported = localeFallbackTags(tag).find((candidate) => {
    try {
      return Intl.DateTimeFormat.supportedLocalesOf(candidate).length > 0;
    } catch {
      return false;
    }
  });
  return supported ?? 'en';
}

const formats = new Map<string, Intl.DateTimeFormat>();

/** Writes days by their names in a calendar of the West, whatever the reader's own is. */
function dateFormat(localeName: string, fields: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = [localeName, JSON.stringify(fields)].join();
  let format = formats.get(key);
  if (format === undefined) {
    format = new Intl.DateTimeFormat(supportedFormattingLocale(localeName), {
      ...fields,
      calendar: 'gregory',
      numberingSystem: 'latn',
      timeZone: 'UTC',
    });
    formats.set(key, format);
  }
  return format;
}

const monthDay = { month: 'short', day: 'numeric' } as const;

/** A browser takes long over the first date that it writes: it may do so before somebody waits. */
export const prepareDates = (text: Text): void => void dateFormat(text.localeName, monthDay);

/** "March 20, 2026" */
export const dateText = (text: Text, { year, month, day }: GregorianDate): string =>
  text('dateDayMonthYear', { year, month: String(month), day });

/** "March 20" */
export const monthDayText = (text: Text, { month, day }: Omit<GregorianDate, 'year'>): string =>
  inOnePiece(text('dateDayMonth', { month: String(month), day }));

/** Whether a month goes before its day, as in "March 20". */
export const isMonthFirst = (text: Text): boolean =>
  monthDayText(text, { month: 1, day: 31 }).endsWith(text('dayOfMonthNumber', { day: 31 }));

/** "Mar 20, 2026" */
export function formatDate({ year, month, day }: GregorianDate, localeName: string): string {
  const format = dateFormat(localeName, { year: 'numeric', ...monthDay });
  return keepTogether(format.format(Date.UTC(year, month - 1, day)), 'date');
}

/** "Fri, Mar 5", 3月5日周五 */
export function formatWeekdayMonthDay(
  { year, month, day }: GregorianDate,
  localeName: string,
): string {
  const format = dateFormat(localeName, { weekday: 'short', ...monthDay });
  return format.format(Date.UTC(year, month - 1, day));
}

/** A short date without the year: "Mar 5", "3月5日". */
export function formatMonthDay(
  { month, day }: Pick<GregorianDate, 'month' | 'day'>,
  localeName: string,
  { chineseNumerals = false } = {},
): string {
  if (!isChineseLocaleTag(localeName.replaceAll('-', '_'))) {
    const date = dateFormat(localeName, monthDay).format(Date.UTC(2024, month - 1, day));
    return keepTogether(date, 'date');
  }
  return chineseNumerals
    ? `${chineseCountNumeral(month)}月${chineseDayOfMonth(day)}`
    : `${month}月${day}日`;
}

const utcMsOf = ({ year, month, day }: GregorianDate): number => Date.UTC(year, month - 1, day);

/** "March 2026" */
export const formatMonthOfYear = (date: GregorianDate, localeName: string): string =>
  dateFormat(localeName, { year: 'numeric', month: 'long' }).format(utcMsOf(date));

/** "Wednesday" */
export const formatWeekday = (date: GregorianDate, localeName: string): string =>
  dateFormat(localeName, { weekday: 'long' }).format(utcMsOf(date));

const wholeDate = { weekday: 'long', year: 'numeric', month: 'long', day: 'numeric' } as const;

/** "Wednesday, March 25, 2026" */
export const formatWholeDate = (date: GregorianDate, localeName: string): string =>
  dateFormat(localeName, wholeDate).format(utcMsOf(date));

const weekdayKeys = [
  'weekdayMondayShort',
  'weekdayTuesdayShort',
  'weekdayWednesdayShort',
  'weekdayThursdayShort',
  'weekdayFridayShort',
  'weekdaySaturdayShort',
  'weekdaySundayShort',
] as const;

const inMessages = new Set(['zh', 'ja', 'ko']);

/** "Fri", 五 */
export function weekdayWord(text: Text, date: GregorianDate): string {
  const dayNumber = dayNumberOf(date);
  const [language = ''] = text.localeName.split(/[-_]/);
  // A Julian day number that seven divides is a Monday.
  if (inMessages.has(language)) return text(weekdayKeys[dayNumber % 7]!);
  return dateFormat(language, { weekday: 'short' }).format(utcMsOf(date));
}

/** "01:40", with the mark that the language writes in it. */
export const clockText = (text: Text, time: Pick<ClockReading, 'hour' | 'minute'>): string =>
  withOwnClockMark(text, formatHourMinute(time));

/** The same of a time or span that is written already: 17:00–19:00. */
export const withOwnClockMark = (text: Text, times: string): string =>
  text.localeName === 'id' ? times.replaceAll(':', '.') : times;

/** Numbers that keep their order inside of Arabic lines. */
export const fromTheLeft = (text: Text, numbers: string): string =>
  text.localeName === 'ar' ? `\u2066${numbers}\u2069` : numbers;

/** The time of a clock to put into a message. */
export const wrapLtrIsolate = (text: Text, time: Pick<ClockReading, 'hour' | 'minute'>): string =>
  fromTheLeft(text, clockText(text, time));
