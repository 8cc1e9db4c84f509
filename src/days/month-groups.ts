import { groupBy } from '#base/group-by.ts';
import type { LunarDate } from '#calendar/lunar-date.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { latestCastFirst } from './sign-time.ts';

type LunarMonthOfYear = Pick<LunarDate, 'year' | 'month' | 'isLeapMonth'>;

/** 2026-7, or 2025-6L for a leap month. */
export const lunarMonthKey = ({ year, month, isLeapMonth }: LunarMonthOfYear): string =>
  `${year}-${month}${isLeapMonth ? 'L' : ''}`;

/** The signs of one lunar month, the latest cast first. */
export interface ShelfMonthGroup {
  readonly key: string;
  readonly month: LunarMonthOfYear;
  readonly signs: readonly SignResult[];
  readonly isCurrentMonth: boolean;
}

export function groupSignsByLunarMonth(
  signs: readonly SignResult[],
  today: LunarMonthOfYear,
): readonly ShelfMonthGroup[] {
  const byMonth = groupBy(latestCastFirst(signs), ({ calendar }) =>
    lunarMonthKey(calendar.lunarDate),
  );
  return Array.from(byMonth, ([key, group]) => ({
    key,
    month: group[0]!.calendar.lunarDate,
    signs: group,
    isCurrentMonth: key === lunarMonthKey(today),
  }));
}

const lastYearWords: Partial<Record<AppLanguage, string>> = {
  zhHans: '去年',
  zhHant: '去年',
  ja: '昨年',
  en: 'Last Year',
};

const yearUnits: Partial<Record<AppLanguage, string>> = { zhHans: '年', zhHant: '年', ja: '年' };

/** 七月, and for earlier years 去年 · 七月 or 2024年 · 七月. */
export function lunarMonthCaption(
  text: Text,
  month: LunarMonthOfYear,
  currentLunarYear: number,
): string {
  const word = lunarMonthWord(text, month);
  if (month.year === currentLunarYear) return word;
  const language = languageOfText(text);
  const lastYear = month.year === currentLunarYear - 1 ? lastYearWords[language] : undefined;
  return joinTexts(text, [lastYear ?? `${month.year}${yearUnits[language] ?? ''}`, word]);
}
