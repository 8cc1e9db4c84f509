/*
 * Holds, for each spoken language, the functions that put a lunar month and a lunar day into
 * words. The caller first makes the month's word with month and then hands it to date together
 * with the day, so most languages only add the day to it. Some build the date from the numbers
 * instead and ignore that word. Months count from 1, and a leap month has the number of the month
 * it follows plus a flag, so each month function has to show the flag itself.
 */
import { type LunarDate, lunarDayLabel, lunarMonthLabel } from '#calendar/lunar-date.ts';
import type { SpokenLanguage } from '../app-language.ts';

export type LunarDay = Pick<LunarDate, 'month' | 'isLeapMonth' | 'day'>;

type MonthWord = (month: number, isLeap: boolean) => string;
/**
 * The second argument is the result of month for the same date. In a hint it is an empty string,
 * so a dateInHint has to work from the date alone.
 */
type DateWord = (date: LunarDay, monthWord: string) => string;

/** How a language speaks of lunar months and their days. */
interface LunarWords {
  readonly month: MonthWord;
  /** The same on the plate of births, which has little room. */
  readonly plateMonth: MonthWord;
  readonly date: DateWord;
  /** Inside a hint's sentence, where that bends it. */
  readonly dateInHint?: DateWord;
  /** Stands for the year before this one; elsewhere its number does. */
  readonly lastYear?: string;
}

// biome-ignore format: the months in their order
const englishOrdinals = ['First', 'Second', 'Third', 'Fourth', 'Fifth', 'Sixth', 'Seventh',
  'Eighth', 'Ninth', 'Tenth', 'Eleventh', 'Twelfth'];
// biome-ignore format: the months in their order
const japaneseMonths = ['正月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月',
  '十一月', '十二月'];

/**
 * Asks for the plain label even for a leap month and sets 閏 in front itself; passing the flag on
 * would mark the month twice. Month 12 has its own name here, so a leap twelfth month is 閏臘月.
 */
const traditionalMonth: MonthWord = (month, isLeap) =>
  (isLeap ? '閏' : '') + (month === 12 ? '臘月' : lunarMonthLabel(month, false));
/**
 * The list starts at 0 and months at 1: month 2 reads index 1, 二月, and as a leap month 閏二月. A
 * month outside 1 to 12 would put the word "undefined" into the text.
 */
const japaneseMonth: MonthWord = (month, isLeap) =>
  (isLeap ? '閏' : '') + japaneseMonths[month - 1];

/**
 * Chinese and Japanese set the day directly behind the month, with no space: 二月 and 初一 become
 * 二月初一.
 */
const dayBehindMonth: DateWord = ({ day }, monthWord) => monthWord + lunarDayLabel(day);

/**
 * For a month's word that moves from the start of a text into its middle. An empty string stays
 * empty.
 */
const beginningSmall = (words: string): string => words.charAt(0).toLowerCase() + words.slice(1);

export const lunarWords: Readonly<Record<SpokenLanguage, LunarWords>> = {
  zhHans: {
    month: lunarMonthLabel,
    plateMonth: lunarMonthLabel,
    date: dayBehindMonth,
    lastYear: '去年',
  },
  zhHant: {
    month: traditionalMonth,
    plateMonth: traditionalMonth,
    date: dayBehindMonth,
    lastYear: '去年',
  },
  ja: {
    month: japaneseMonth,
    plateMonth: japaneseMonth,
    date: dayBehindMonth,
    lastYear: '昨年',
  },
  en: {
    month: (month, isLeap) => `${isLeap ? 'Leap ' : ''}${englishOrdinals[month - 1]} Month`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Leap month' : 'Month'} ${month}`,
    // For day 1 of the leap second month the word arrives as Leap Second Month, and the result is
    // Leap Second Month, Day 1.
    date: ({ day }, monthWord) => `${monthWord}, Day ${day}`,
    lastYear: 'Last Year',
  },
  it: {
    month: (month, isLeap) => `${month}° mese lunare${isLeap ? ' intercalare' : ''}`,
    plateMonth: (month, isLeap) => `${month}° mese${isLeap ? ' intercalare' : ''}`,
    date: ({ day }, monthWord) => `${monthWord}, giorno ${day}`,
    // Gives 1/2 lunare intercalare for day 1 of the leap second month, with the day first, where
    // date would give 2° mese lunare intercalare, giorno 1.
    dateInHint: ({ day, month, isLeapMonth: isLeap }) =>
      `${day}/${month} lunare${isLeap ? ' intercalare' : ''}`,
  },
  nl: {
    month: (month, isLeap) => `${isLeap ? 'Schrikkelmaand' : 'Maanmaand'} ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Schrikkelmaand' : 'Maand'} ${month}`,
    date: ({ day }, monthWord) => `${monthWord}, dag ${day}`,
  },
  ru: {
    month: (month, isLeap) => `${isLeap ? 'Дополнительный месяц' : 'Лунный месяц'} ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Доп. ' : ''}${month}`,
    // Leaves the month's word unused, since the heading in front already says that the date is
    // lunar; the numbers follow as day/month.
    date: ({ day, month, isLeapMonth: isLeap }) =>
      `Лунный календарь: ${isLeap ? 'доп. ' : ''}${day}/${month}`,
    dateInHint: ({ day, month, isLeapMonth: isLeap }) =>
      `день ${day}, ${isLeap ? 'добавочный лунный месяц' : 'лунный месяц'} ${month}`,
  },
  tr: {
    month: (month, isLeap) => `Ay takvimi ${month}. ay${isLeap ? ' (artık)' : ''}`,
    plateMonth: (month, isLeap) => `${month}. ay${isLeap ? ' (artık)' : ''}`,
    date: ({ day }, monthWord) => `${monthWord}, ${day}. gün`,
  },
  id: {
    month: (month, isLeap) => `Bulan lunar ${isLeap ? 'sisipan ' : ''}${month}`,
    plateMonth: (month, isLeap) => `Bulan ${isLeap ? 'sisipan ' : ''}${month}`,
    date: ({ day }, monthWord) => `${monthWord} · Hari ${day}`,
  },
  th: {
    month: (month, isLeap) => `${isLeap ? 'เดือนอธิกมาส' : 'เดือนจันทรคติ'} ${month}`,
    plateMonth: (month, isLeap) => `เดือน ${month}${isLeap ? ' (อธิกมาส)' : ''}`,
    date: ({ day }, monthWord) => `${monthWord} วันที่ ${day}`,
  },
  hi: {
    // The no-break space holds the two words together on a line; the plate's form has an ordinary
    // space, where a line may break.
    month: (month, isLeap) => `${isLeap ? 'अधिक ' : ''}चंद्र\u00a0मास ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'अधिक ' : ''}चंद्र मास ${month}`,
    date: ({ day }, monthWord) => `${monthWord} · दिन ${day}`,
  },
  ar: {
    month: (month, isLeap) => `الشهر القمري ${isLeap ? 'الكبيس ' : ''}${month}`,
    plateMonth: (month, isLeap) => `شهر ${isLeap ? 'كبيس ' : ''}${month}`,
    date: ({ day }, monthWord) => `${day} من ${monthWord}`,
    dateInHint: ({ day, month, isLeapMonth: isLeap }) =>
      `${day} من الشهر القمري ${month}${isLeap ? ' الكبيس' : ''}`,
  },
  ko: {
    month: (month, isLeap) => `음력 ${isLeap ? '윤' : ''}${month}월`,
    plateMonth: (month, isLeap) => `${isLeap ? '윤' : ''}${month}월`,
    date: ({ day }, monthWord) => `${monthWord} ${day}일`,
  },
  fr: {
    month: (month, isLeap) => `Mois ${isLeap ? 'intercalaire' : 'lunaire'} ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Mois intercalaire' : 'Mois'} ${month}`,
    date: ({ day }, monthWord) => `${monthWord}, jour ${day}`,
  },
  es: {
    month: (month, isLeap) => `Mes lunar ${isLeap ? 'intercalar ' : ''}${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Mes intercalar' : 'Mes'} ${month}`,
    // The month's word follows "del" here, so its capital has to go: Mes lunar 2 with day 7
    // becomes día 7 del mes lunar 2.
    date: ({ day }, monthWord) => `día ${day} del ${beginningSmall(monthWord)}`,
  },
  ptBR: {
    month: (month, isLeap) => `Mês ${isLeap ? 'intercalar' : 'lunar'} ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Mês intercalar' : 'Mês'} ${month}`,
    date: ({ day }, monthWord) => `${monthWord}, dia ${day}`,
  },
  vi: {
    month: (month, isLeap) => `Tháng ${month} ${isLeap ? 'nhuận ' : ''}âm lịch`,
    plateMonth: (month, isLeap) => `Tháng ${isLeap ? 'nhuận ' : ''}${month}`,
    // Written from the numbers, with the leap word last: day 1 of the leap second month is Âm lịch
    // 1/2 nhuận.
    date: ({ day, month, isLeapMonth: isLeap }) =>
      `Âm lịch ${day}/${month}${isLeap ? ' nhuận' : ''}`,
  },
  de: {
    month: (month, isLeap) => `${isLeap ? 'Schaltmonat' : 'Mondmonat'} ${month}`,
    plateMonth: (month, isLeap) => `${isLeap ? 'Schaltmonat' : 'Monat'} ${month}`,
    date: ({ day }, monthWord) => `${monthWord}, Tag ${day}`,
  },
};
