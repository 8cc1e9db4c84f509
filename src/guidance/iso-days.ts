import { addDays, dateInText, dayNumberOf, gregorianDateText } from '#calendar/gregorian.ts';

/** From the first day to the second, both as 2026-03-25. No number for what is no day. */
export const daysBetweenIsoDates = (from: string, to: string): number =>
  dayNumberOf(dateInText(to)) - dayNumberOf(dateInText(from));

export const addDaysToIsoDate = (day: string, days: number): string =>
  gregorianDateText(addDays(dateInText(day), days));
