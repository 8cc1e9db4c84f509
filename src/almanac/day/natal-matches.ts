/*
 * Compares a day with the user's birth in three independent ways and returns those that hold, in a
 * fixed order. natalMatches takes the pillars from the chart and the birthday from the entry,
 * while natalMatchWords gives each result its message key.
 */
import type { DayTimeline } from '#calendar/day-timeline.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import type { NatalEntry } from '#store/birth/natal-entry.ts';

export type NatalMatch = 'pillar' | 'birthday' | 'year';

export const natalMatchWords: Readonly<Record<NatalMatch, FixedMessageKey>> = {
  pillar: 'dayBirthPillarBadge',
  birthday: 'dayBirthdayBadge',
  year: 'dayZodiacYearBadge',
};

function isBirthday(entry: NatalEntry, date: GregorianDate, { lunar }: DayTimeline): boolean {
  const { year, month, day, enteredAs } = entry;
  if (month === undefined || day === undefined) return false;
  if (enteredAs !== 'lunar') return month === date.month && day === date.day;
  // The entry holds a Gregorian date even when it was entered as lunar, so it is converted first.
  // The leap flag must agree too: a birth in leap month 4 does not match the plain month 4.
  const born = lunarDateFromGregorian(year, month, day);
  return (
    born.month === lunar.month && born.day === lunar.day && born.isLeapMonth === lunar.isLeapMonth
  );
}

/** What a day has in common with the day of the user's birth. */
export function natalMatches(
  { entry, chart }: { readonly entry: NatalEntry; readonly chart: NatalChart },
  date: GregorianDate,
  timeline: DayTimeline,
): readonly NatalMatch[] {
  // A chart without a day pillar compares as undefined and so gives no match. The year looks at
  // the second character only, the branch: 甲子 and 丙子 both count for a birth year with the branch
  // 子.
  const matches: Readonly<Record<NatalMatch, boolean>> = {
    pillar: chart.dayPillar?.name === timeline.dayPillar,
    birthday: isBirthday(entry, date, timeline),
    year: chart.yearPillar.branch === timeline.yearPillar.charAt(1),
  };
  return (['pillar', 'birthday', 'year'] as const).filter((match) => matches[match]);
}
