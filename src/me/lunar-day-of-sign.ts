import type { Text } from '#l10n/text.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

/** 十月初一, "Tenth Month, Day 1" */
export const lunarDayOfSign = (text: Text, { calendar }: SignResult): string =>
  lunarDateText(text, calendar.lunarDate);
