import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateText, lunarDayWord, lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';

/** 十月初一, "Tenth Month, Day 1" */
export function lunarDayOfSign(text: Text, { calendar: { lunarDate } }: SignResult): string {
  if (isCjkLanguage(languageOfText(text))) return lunarDateText(text, lunarDate);
  return `${lunarMonthWord(text, lunarDate)}, ${lunarDayWord(text, lunarDate)}`;
}
