import { monthLength, twoDigits } from '#calendar/gregorian.ts';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import { localDateOfTerm, solarTermOccurrence } from '#calendar/solar-terms.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import type { SignDayIndex } from '#days/day-index.ts';

export interface Month {
  readonly year: number;
  /** From 1 to 12. */
  readonly month: number;
}

const [monthsBack, monthsAhead] = [2, 12];

const numberOf = ({ year, month }: Month): number => 12 * year + month - 1;

export const isSameMonth = (a: Month, b: Month): boolean => numberOf(a) === numberOf(b);

/** This month and those before it, the latest first, then those to come. */
export function monthsAround(today: Month): readonly Month[] {
  const now = numberOf(today);
  const back = Array.from({ length: monthsBack + 1 }, (_, distance) => now - distance);
  const ahead = Array.from({ length: monthsAhead }, (_, distance) => now + distance + 1);
  return [...back, ...ahead]
    .map((number) => ({ year: Math.floor(number / 12), month: (number % 12) + 1 }))
    .filter(({ year }) => year >= 1900 && year <= 2100);
}

/** 2026-11- */
const monthPrefix = ({ year, month }: Month): string => `${year}-${twoDigits(month)}-`;

/** A character for each day: the number of its seals, or a dash on a day without signs. */
export function sealsOfMonth({ signsByDay, sealsByDay }: SignDayIndex, month: Month): string {
  const prefix = monthPrefix(month);
  return Array.from({ length: monthLength(month.year, month.month) }, (_, index) => {
    const key = prefix + twoDigits(index + 1);
    return signsByDay.has(key) ? String(sealsByDay.get(key) ?? 0) : '-';
  }).join('');
}

export const totalOf = (seals: string): number =>
  [...seals].reduce((total, ofDay) => total + (Number(ofDay) || 0), 0);

/** What begins on a day: a solar term, by its Chinese name, or else a lunar month. */
export type Beginning =
  | { readonly term: string }
  | { readonly lunarMonth: { readonly month: number; readonly isLeapMonth: boolean } };

export function beginningsIn(
  { year, month }: Month,
  clock: ZoneClock,
): ReadonlyMap<number, Beginning> {
  const found = new Map<number, Beginning>();
  for (let day = 1; day <= monthLength(year, month); day++) {
    const lunar = lunarDateIfKnown({ year, month, day });
    if (lunar?.day === 1) found.set(day, { lunarMonth: lunar });
  }
  // Each month has two terms, February the first two of the solar year.
  for (const index of [2 * (month - 2), 2 * (month - 2) + 1]) {
    const term = solarTermOccurrence(year, index, 0, (atMs) => clock.offsetMinutesAt(atMs));
    found.set(localDateOfTerm(term).day, { term: term.name });
  }
  return found;
}
