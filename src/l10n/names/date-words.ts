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

const fields = {
  day: { month: 'short', day: 'numeric' },
  longDay: { month: 'long', day: 'numeric' },
  weekdayDay: { weekday: 'short', month: 'short', day: 'numeric' },
  weekdayLongDay: { weekday: 'short', month: 'long', day: 'numeric' },
  date: { year: 'numeric', month: 'short', day: 'numeric' },
  wholeDate: { weekday: 'long', year: 'numeric', month: 'long', day: 'numeric' },
  monthOfYear: { year: 'numeric', month: 'long' },
  weekday: { weekday: 'long' },
} as const;

type DayOfYear = Pick<GregorianDate, 'month' | 'day'>;

/** Where the first day of a month has a form of its own, beside the month's name. */
const firstOfMonth: Readonly<Record<string, string>> = { fr: '1er', pt: '1º', pt_BR: '1º' };

/** "1er sept.", "1º de set.", which browsers write as they do other days. */
function withFirstOfMonth(text: Text, date: string): string {
  const first = firstOfMonth[text.localeName];
  return first ? date.replace(/(?<!\d)1\s(?=\p{L})/u, `${first}\u00a0`) : date;
}

/** In a leap year, which has every day. */
const written = (text: Text, form: keyof typeof fields, date: DayOfYear & { year?: number }) =>
  withFirstOfMonth(
    text,
    dateFormat(text.localeName, fields[form]).format(
      Date.UTC(date.year ?? 2024, date.month - 1, date.day),
    ),
  );

/** A browser takes long over the first date that it writes: it may do so before somebody waits. */
export const prepareDates = (text: Text): void => void dateFormat(text.localeName, fields.day);

/** "Wednesday, March 25, 2026" */
export const wholeDate = (text: Text, date: GregorianDate): string =>
  written(text, 'wholeDate', date);

/** "March 25, 2026" */
export const longDate = (text: Text, { year, month, day }: GregorianDate): string =>
  withFirstOfMonth(text, text('dateDayMonthYear', { year, month: String(month), day }));

/** Languages whose short names of months, as browsers have them, nobody writes by hand. */
const withoutShortMonths = new Set(['vi', 'hi', 'ru']);

/** "Mar 25, 2026" */
export const shortDate = (text: Text, date: GregorianDate): string =>
  withoutShortMonths.has(text.localeName)
    ? inOnePiece(longDate(text, date))
    : keepTogether(written(text, 'date', date), 'date');

/** "March 25" */
export const longDay = (text: Text, date: DayOfYear): string =>
  keepTogether(written(text, 'longDay', date), 'date');

/** For pictures, where every letter counts: "Mar 25", "25. 3." */
export const tightDay = (text: Text, { month, day }: DayOfYear): string =>
  inOnePiece(text('dateDayMonth', { month: String(month), day }));

/** "Mar 25", "25. März", 3月25日 */
export const shortDay = (text: Text, date: DayOfYear): string =>
  withoutShortMonths.has(text.localeName)
    ? tightDay(text, date)
    : keepTogether(written(text, 'day', date), 'date');

/** "Wed, Mar 25", 3月25日周三 */
export const weekdayDay = (text: Text, date: GregorianDate): string =>
  written(text, withoutShortMonths.has(text.localeName) ? 'weekdayLongDay' : 'weekdayDay', date);

/** 三月二十五日 for readers of Chinese, as letters are dated; else "Mar 25". */
export const letterDay = (text: Text, date: DayOfYear): string =>
  isChineseLocaleTag(text.localeName)
    ? `${chineseCountNumeral(date.month)}月${chineseDayOfMonth(date.day)}`
    : shortDay(text, date);

/** The number of a day for beside its month's name: "25", "25.", "1er". */
export const dayOfNamedMonth = (text: Text, { day }: Pick<GregorianDate, 'day'>): string =>
  (day === 1 && firstOfMonth[text.localeName]) || text('dayOfMonthNumber', { day });

/** Whether a month goes before its day, as in "March 25". */
export const isMonthFirst = (text: Text): boolean =>
  tightDay(text, { month: 1, day: 31 }).endsWith(text('dayOfMonthNumber', { day: 31 }));

/** "Nov 7 – 11", "7. – 11. Nov.": a month that both days have is named once. */
export function shortDays(text: Text, first: DayOfYear, last: DayOfYear): string {
  const isOneMonth = first.month === last.month;
  const start =
    isOneMonth && !isMonthFirst(text) ? dayOfNamedMonth(text, first) : shortDay(text, first);
  const end = isOneMonth && isMonthFirst(text) ? dayOfNamedMonth(text, last) : shortDay(text, last);
  return `${start} – ${end}`;
}

/** "March 2026", "Tháng 3 năm 2026", which browsers begin with a small letter. */
export const monthOfYear = (text: Text, date: GregorianDate): string =>
  written(text, 'monthOfYear', date).replace(/^tháng/, 'Tháng');

/** "Wednesday" */
export const weekdayName = (text: Text, date: GregorianDate): string =>
  written(text, 'weekday', date);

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
  return dateFormat(language, { weekday: 'short' }).format(
    Date.UTC(date.year, date.month - 1, date.day),
  );
}

/** The same beside a date: Turkish readers know its short forms from calendars alone. */
export const weekdayInLine = (text: Text, date: GregorianDate): string =>
  text.localeName === 'tr' ? weekdayName(text, date) : weekdayWord(text, date);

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
