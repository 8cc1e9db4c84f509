import type { Text } from '#l10n/text.ts';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';

/** When a sign was cast, and which it is. */
export const signMomentLine = (text: Text, sign: SignResult): string =>
  text('meDoubleHourLine', {
    part1: lunarDateText(text, sign.calendar.lunarDate),
    hour: doubleHourOfBranch(text, sign.calendar.pillars.hourBranch),
    part3: signListTitle(text, sign),
  });
