/*
 * Puts the date of a sign into a short phrase. Readers of a CJK language get the lunar date,
 * others the civil day, and the language is that of the text passed in.
 */
import { shortDay } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';

/** "Latest Mar 25", by the calendar that its reader thinks in. */
export function latestText(text: Text, { calendar }: SignResult): string {
  const { lunarDate, civil } = calendar;
  const dateText = isCjkLanguage(languageOfText(text))
    ? lunarDateText(text, lunarDate)
    : shortDay(text, civil);
  return text('latestWithDate', { dateText });
}
