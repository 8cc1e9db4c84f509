/*
 * Gathers signs under the lunar month that their own calendar gives. The day index counts its
 * seals under the same keys.
 */
import { groupBy } from '#base/group-by.ts';
import type { LunarDate } from '#calendar/lunar-date.ts';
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
  // Sorting comes first because nothing is sorted afterwards: months and the signs in them take
  // their order from here.
  const byMonth = groupBy(latestCastFirst(signs), ({ calendar }) =>
    lunarMonthKey(calendar.lunarDate),
  );
  // Keys are compared, leap mark included, so 2025-6 isn't current during 2025-6L.
  return Array.from(byMonth, ([key, group]) => ({
    key,
    month: group[0]!.calendar.lunarDate,
    signs: group,
    isCurrentMonth: key === lunarMonthKey(today),
  }));
}
