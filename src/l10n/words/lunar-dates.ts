import { type LunarDate, lunarDayLabel, lunarMonthLabel } from '#calendar/lunar-date.ts';
import type { AppLanguage } from '../app-language.ts';
import { contentLanguageOf } from '../content-language.ts';
import { joinTexts } from '../join-texts.ts';
import { readsHan } from '../language-traits.ts';
import { keepTogether } from '../line-breaks.ts';
import { fromTheLeft, isMonthFirst } from '../names/date-words.ts';
import { convertHanScript } from '../names/han-script.ts';
import type { Text } from '../text.ts';
import { languageOfText } from './calendar-names.ts';

type LunarMonthOfYear = Pick<LunarDate, 'month' | 'isLeapMonth'>;
export type LunarDay = Pick<LunarDate, 'month' | 'isLeapMonth' | 'day'>;

// biome-ignore format: the months in their order
const englishOrdinals = ['First', 'Second', 'Third', 'Fourth', 'Fifth', 'Sixth', 'Seventh',
  'Eighth', 'Ninth', 'Tenth', 'Eleventh', 'Twelfth'];
// biome-ignore format: the months in their order
const japaneseMonths = ['正月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月',
  '十一月', '十二月'];

/** A lunar month by name where a language names them; elsewhere in Chinese. */
export function lunarMonthNameForLanguage(
  { month, isLeapMonth: isLeap }: LunarMonthOfYear,
  language: AppLanguage,
): string {
  const leap = (word: string) => (isLeap ? word : '');
  switch (language) {
    case 'zhHant':
      return leap('閏') + (month === 12 ? '臘月' : lunarMonthLabel(month, false));
    case 'en':
      return `${leap('Leap ')}${englishOrdinals[month - 1]} Month`;
    case 'ja':
      return leap('閏') + japaneseMonths[month - 1];
    default:
      return lunarMonthLabel(month, isLeap);
  }
}

type MonthWord = (month: number, isLeap: boolean) => string;

const monthWords: Partial<Record<AppLanguage, MonthWord>> = {
  id: (month, isLeap) => `Bulan lunar ${isLeap ? 'sisipan ' : ''}${month}`,
  es: (month, isLeap) => `Mes lunar ${isLeap ? 'intercalar ' : ''}${month}`,
  it: (month, isLeap) => `${month}° mese lunare${isLeap ? ' intercalare' : ''}`,
  nl: (month, isLeap) => `${isLeap ? 'Schrikkelmaand' : 'Maanmaand'} ${month}`,
  ru: (month, isLeap) => `${isLeap ? 'Дополнительный месяц' : 'Лунный месяц'} ${month}`,
  tr: (month, isLeap) => `Ay takvimi ${month}. ay${isLeap ? ' (artık)' : ''}`,
  th: (month, isLeap) => `${isLeap ? 'เดือนอธิกมาส' : 'เดือนจันทรคติ'} ${month}`,
  hi: (month, isLeap) => `${isLeap ? 'अधिक ' : ''}चंद्र\u00a0मास ${month}`,
  ar: (month, isLeap) => `الشهر القمري ${isLeap ? 'الكبيس ' : ''}${month}`,
  ko: (month, isLeap) => `음력 ${isLeap ? '윤' : ''}${month}월`,
  vi: (month, isLeap) => `Tháng ${month} ${isLeap ? 'nhuận ' : ''}âm lịch`,
  de: (month, isLeap) => `${isLeap ? 'Schaltmonat' : 'Mondmonat'} ${month}`,
  fr: (month, isLeap) => `Mois ${isLeap ? 'intercalaire' : 'lunaire'} ${month}`,
  ptBR: (month, isLeap) => `Mês ${isLeap ? 'intercalar' : 'lunar'} ${month}`,
};

/** A lunar month as it stands in a line of text. */
export function lunarMonthWord(
  text: Text,
  { month, isLeapMonth: isLeap }: LunarMonthOfYear,
): string {
  const language = languageOfText(text);
  return (
    monthWords[language]?.(month, isLeap) ??
    lunarMonthNameForLanguage({ month, isLeapMonth: isLeap }, language)
  );
}

type DateWord = (date: LunarDay, monthWord: string) => string;

const beginningSmall = (words: string): string => words.charAt(0).toLowerCase() + words.slice(1);

const dateWords: Partial<Record<AppLanguage, DateWord>> = {
  vi: ({ day, month, isLeapMonth: isLeap }) => `Âm lịch ${day}/${month}${isLeap ? ' nhuận' : ''}`,
  es: ({ day }, monthWord) => `día ${day} del ${beginningSmall(monthWord)}`,
  ko: ({ day }, monthWord) => `${monthWord} ${day}일`,
  ar: ({ day }, monthWord) => `${day} من ${monthWord}`,
  hi: ({ day }, monthWord) => `${monthWord} · दिन ${day}`,
  th: ({ day }, monthWord) => `${monthWord} วันที่ ${day}`,
  tr: ({ day }, monthWord) => `${monthWord}, ${day}. gün`,
  en: ({ day }, monthWord) => `${monthWord}, Day ${day}`,
  id: ({ day }, monthWord) => `${monthWord} · Hari ${day}`,
  it: ({ day }, monthWord) => `${monthWord}, giorno ${day}`,
  nl: ({ day }, monthWord) => `${monthWord}, dag ${day}`,
  ru: ({ day, month, isLeapMonth: isLeap }) =>
    `Лунный календарь: ${isLeap ? 'доп. ' : ''}${day}/${month}`,
  de: ({ day }, monthWord) => `${monthWord}, Tag ${day}`,
  fr: ({ day }, monthWord) => `${monthWord}, jour ${day}`,
  ptBR: ({ day }, monthWord) => `${monthWord}, dia ${day}`,
};

/** A lunar date in the reader's language: 闰二月初一, "Leap Second Month, Day 1". */
export function lunarDateText(text: Text, date: LunarDay): string {
  const monthWord = lunarMonthWord(text, date);
  const word = dateWords[languageOfText(text)];
  return keepTogether(word ? word(date, monthWord) : monthWord + lunarDayLabel(date.day), 'date');
}

const hintWords: Partial<Record<AppLanguage, DateWord>> = {
  ar: ({ day, month, isLeapMonth: isLeap }) =>
    `${day} من الشهر القمري ${month}${isLeap ? ' الكبيس' : ''}`,
  ru: ({ day, month, isLeapMonth: isLeap }) =>
    `день ${day}, ${isLeap ? 'добавочный лунный месяц' : 'лунный месяц'} ${month}`,
  it: ({ day, month, isLeapMonth: isLeap }) =>
    `${day}/${month} lunare${isLeap ? ' intercalare' : ''}`,
};

/** The same inside a hint's sentence, which some languages bend. */
export function guidanceLunarDateText(text: Text, date: LunarDay): string {
  const word = hintWords[languageOfText(text)];
  return word ? keepTogether(word(date, ''), 'date') : lunarDateText(text, date);
}

interface MonthAndDay<Piece> {
  readonly month: Piece;
  readonly day: Piece;
}

/** The pieces of a date as the reader's language puts them. */
export const inDateOrder = <Piece>(
  text: Text,
  { month, day }: MonthAndDay<Piece>,
): [Piece, Piece] => (isMonthFirst(text) ? [month, day] : [day, month]);

/** 2/7, or 7/2 where the day comes first. It has room on a slip; a leap month has a plus. */
export function lunarDateNumbers(text: Text, { month, day, isLeapMonth }: LunarDay): string {
  const numbers = { month: `${isLeapMonth ? '+' : ''}${month}`, day: String(day) };
  return fromTheLeft(text, inDateOrder(text, numbers).join('/'));
}

/** What stands before a lunar date in numbers, so that nobody takes it for another. */
export const lunarDateMark = (
  text: Text,
  { isLeapMonth }: Pick<LunarDate, 'isLeapMonth'>,
): string => text('lunarMonthCaption', { leapFlag: String(isLeapMonth) });

/** A lunar date in few letters: 二月初七, "Lunar 2/7", "Âm lịch 7/2". */
export function shortLunarDate(text: Text, date: LunarDay): string {
  if (readsHan(languageOfText(text))) return lunarDateText(text, date);
  const numbers = lunarDateNumbers(text, { ...date, isLeapMonth: false });
  return `${lunarDateMark(text, date)}\u00a0${numbers}`;
}

/** The day alone: 初一, "Day 1". */
export const lunarDayWord = (text: Text, { day }: Pick<LunarDate, 'day'>): string =>
  text('lunarDayLabel', {
    day,
    dayText: convertHanScript(contentLanguageOf(languageOfText(text)), lunarDayLabel(day)),
  });

const lastYearWords: Partial<Record<AppLanguage, string>> = {
  zhHans: '去年',
  zhHant: '去年',
  ja: '昨年',
  en: 'Last Year',
};

/** 七月, and for earlier years 去年 · 七月 or 2024年 · 七月. */
export function lunarMonthCaption(
  text: Text,
  month: LunarMonthOfYear & Pick<LunarDate, 'year'>,
  currentLunarYear: number,
): string {
  const word = lunarMonthWord(text, month);
  if (month.year === currentLunarYear) return word;
  const language = languageOfText(text);
  const lastYear = month.year === currentLunarYear - 1 ? lastYearWords[language] : undefined;
  return joinTexts(text, [lastYear ?? `${month.year}${readsHan(language) ? '年' : ''}`, word]);
}
