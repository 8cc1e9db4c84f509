/*
 * Names the double-hour from the hour branch of the pillars and puts the lunar date behind it.
 */
import type { MomentSnapshot } from '#calendar/moment.ts';
import { joinTexts } from '../join-texts.ts';
import { readsHan } from '../language-traits.ts';
import type { Text } from '../text.ts';
import { doubleHourOfBranch, languageOfText } from './calendar-names.ts';
import { lunarDateNumbers, lunarDateText } from './lunar-dates.ts';

/** Double-hour and lunar date in a few words: 午时·四月廿三, or the numbers where dates are long. */
export function doubleHourCaption(
  text: Text,
  { pillars, lunarDate }: Pick<MomentSnapshot, 'pillars' | 'lunarDate'>,
): string {
  const hour = doubleHourOfBranch(text, pillars.hourBranch);
  // Without a lunar date the hour stands alone, with no separator.
  if (!lunarDate) return hour;
  const language = languageOfText(text);
  if (readsHan(language)) return `${hour}·${lunarDateText(text, lunarDate)}`;
  // English gets the date in words, the remaining languages bare numbers such as 7/2.
  const writeDate = language === 'en' ? lunarDateText : lunarDateNumbers;
  return joinTexts(text, [hour, writeDate(text, lunarDate)]);
}
