import { type ClockReading, formatHourMinute } from '#calendar/clock-reading.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { localeFallbackTags } from '../app-locale.ts';
import type { Text } from '../text.ts';
import { chineseCountNumeral } from '../words/chinese-numeral.ts';

/** Whether the name of a locale, written with "_", is Chinese. */
export const isChineseLocaleTag = (tag: string): boolean => /^(zh|yue)(_|$)/.test(tag);

export const chineseDayOfMonth = (day: number): string =>
  `${day >= 1 && day <= 31 ? chineseCountNumeral(day) : day}日`;

/** The closest locale to a tag in which the browser can write dates. */
export function supportedFormattingLocale(tag: string): string {
  const supported = localeFallbackTags(tag).find((candidate) => {
    try {
      return Intl.DateTimeFormat.supportedLocalesOf(candidate).length > 0;
    } catch {
      return false;
    }
  });
  return supported ?? 'en';
}

const monthDayFormats = new Map<string, Intl.DateTimeFormat>();

function monthDayFormat(localeName: string): Intl.DateTimeFormat {
  let format = monthDayFormats.get(localeName);
  if (format === undefined) {
    format = new Intl.DateTimeFormat(supportedFormattingLocale(localeName), {
      month: 'short',
      day: 'numeric',
      calendar: 'gregory',
      numberingSystem: 'latn',
      timeZone: 'UTC',
    });
    monthDayFormats.set(localeName, format);
  }
  return format;
}

/** A short date without the year: "Mar 5", "3月5日". */
export function formatMonthDay(
  { month, day }: Pick<GregorianDate, 'month' | 'day'>,
  localeName: string,
  { chineseNumerals = false } = {},
): string {
  if (!isChineseLocaleTag(localeName.replaceAll('-', '_'))) {
    return monthDayFormat(localeName).format(Date.UTC(2024, month - 1, day));
  }
  return chineseNumerals
    ? `${chineseCountNumeral(month)}月${chineseDayOfMonth(day)}`
    : `${month}月${day}日`;
}

/** The time of a clock to put into a message: in Arabic sentences it still reads from the left. */
export function wrapLtrIsolate(text: Text, time: Pick<ClockReading, 'hour' | 'minute'>): string {
  const clockTime = formatHourMinute(time);
  return text.localeName === 'ar' ? `\u2066${clockTime}\u2069` : clockTime;
}
