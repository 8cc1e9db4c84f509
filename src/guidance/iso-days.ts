import { msPerDay } from '#calendar/clock-reading.ts';

const midnightOf = (day: string): number => Date.parse(`${day}T00:00:00Z`);

/** From the first day to the second, both as 2026-03-25. No number for what is no day. */
export const daysBetweenIsoDates = (from: string, to: string): number =>
  Math.trunc((midnightOf(to) - midnightOf(from)) / msPerDay);

export const addDaysToIsoDate = (day: string, days: number): string =>
  new Date(midnightOf(day) + days * msPerDay).toISOString().slice(0, 10);
