import type { MomentSnapshot } from '#calendar/moment.ts';
import type { AppLanguage } from '../app-language.ts';
import { keepTogether } from '../line-breaks.ts';
import type { Text } from '../text.ts';
import { doubleHourOfBranch, languageOfText } from './calendar-names.ts';
import { lunarDateText } from './lunar-dates.ts';

type Writing = (hour: string, date: string, numbers: string) => string;

const inHan: Writing = (hour, date) => `${hour}·${date}`;

const writings: Partial<Record<AppLanguage, Writing>> = {
  zhHans: inHan,
  zhHant: inHan,
  ja: inHan,
  en: (hour, date) => `${hour} · ${date}`,
  // The numbers keep their order inside a line that runs from right to left.
  ar: (hour, _date, numbers) => `${hour} · \u2066${numbers}\u2069`,
};

/** Double-hour and lunar date in a few words: 午时·四月廿三, or the numbers where dates are long. */
export function doubleHourCaption(
  text: Text,
  { pillars, lunarDate }: Pick<MomentSnapshot, 'pillars' | 'lunarDate'>,
): string {
  const hour = doubleHourOfBranch(text, pillars.hourBranch);
  if (!lunarDate) return hour;
  const { month, day, isLeapMonth } = lunarDate;
  const write =
    writings[languageOfText(text)] ?? ((hour, _date, numbers) => `${hour} · ${numbers}`);
  const numbers = `${isLeapMonth ? '+' : ''}${month}/${day}`;
  return keepTogether(write(hour, lunarDateText(text, lunarDate), numbers));
}
