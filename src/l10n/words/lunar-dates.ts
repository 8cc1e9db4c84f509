import { type LunarDate, lunarDayLabel } from '#calendar/lunar-date.ts';
import { contentLanguageOf } from '../content-language.ts';
import { joinTexts } from '../join-texts.ts';
import { readsHan } from '../language-traits.ts';
import { keepTogether } from '../line-breaks.ts';
import { fromTheLeft, isMonthFirst } from '../names/date-words.ts';
import { convertHanScript } from '../names/han-script.ts';
import type { Text } from '../text.ts';
import { languageOfText } from './calendar-names.ts';
import { type LunarDay, lunarWords } from './lunar-words.ts';

type LunarMonthOfYear = Pick<LunarDate, 'month' | 'isLeapMonth'>;

/** A lunar month as it stands in a line of text. */
export const lunarMonthWord = (text: Text, { month, isLeapMonth }: LunarMonthOfYear): string =>
  lunarWords[languageOfText(text)].month(month, isLeapMonth);

/** The same on the plate of births. */
export const plateMonthWord = (text: Text, { month, isLeapMonth }: LunarMonthOfYear): string =>
  lunarWords[languageOfText(text)].plateMonth(month, isLeapMonth);

/** A lunar date in the reader's language: 闰二月初一, "Leap Second Month, Day 1". */
export function lunarDateText(text: Text, date: LunarDay): string {
  const { date: write } = lunarWords[languageOfText(text)];
  return keepTogether(write(date, lunarMonthWord(text, date)), 'date');
}

/** The same inside a hint's sentence, which some languages bend. */
export function guidanceLunarDateText(text: Text, date: LunarDay): string {
  const { dateInHint } = lunarWords[languageOfText(text)];
  return dateInHint ? keepTogether(dateInHint(date, ''), 'date') : lunarDateText(text, date);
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

/** 七月, and for earlier years 去年 · 七月 or 2024年 · 七月. */
export function lunarMonthCaption(
  text: Text,
  month: LunarMonthOfYear & Pick<LunarDate, 'year'>,
  currentLunarYear: number,
): string {
  const word = lunarMonthWord(text, month);
  if (month.year === currentLunarYear) return word;
  const language = languageOfText(text);
  const isLastYear = month.year === currentLunarYear - 1;
  const lastYear = isLastYear ? lunarWords[language].lastYear : undefined;
  return joinTexts(text, [lastYear ?? `${month.year}${readsHan(language) ? '年' : ''}`, word]);
}
