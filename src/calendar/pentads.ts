import { readingAt } from './clock-reading.ts';
import { addDays, dayNumberOf, type GregorianDate } from './gregorian.ts';
import { dateTimeFromJulianDayToMinute } from './julian-day.ts';
import type { OffsetAt, SolarTermTime } from './solar-terms.ts';

/** A third of a solar term. */
export interface PentadRange {
  readonly startMs: number;
  readonly endMs: number;
  readonly firstDate: GregorianDate;
  readonly lastDate: GregorianDate;
}

/** The three pentads between the start of a term and that of the next. */
export function splitTermIntoPentads(
  { julianDay }: Pick<SolarTermTime, 'julianDay'>,
  next: Pick<SolarTermTime, 'julianDay'>,
  offsetAt: OffsetAt,
): readonly PentadRange[] {
  const third = (next.julianDay - julianDay) / 3;
  const starts = [0, 1, 2, 3].map((place) => {
    const startMs = dateTimeFromJulianDayToMinute(julianDay + place * third);
    const { year, month, day } = readingAt(startMs, offsetAt(startMs) ?? 0);
    return { startMs, date: { year, month, day } };
  });
  return [0, 1, 2].map((place) => {
    const [start, end] = [starts[place]!, starts[place + 1]!];
    return {
      startMs: start.startMs,
      endMs: end.startMs,
      firstDate: start.date,
      lastDate: addDays(end.date, -1),
    };
  });
}

/** The place of a day among the pentads of its term: the day on which one begins is its first. */
export function pentadOfDay(dayNumber: number, pentads: readonly PentadRange[]): number {
  const begun = pentads.findLastIndex(({ firstDate }) => dayNumberOf(firstDate) <= dayNumber);
  return Math.max(0, begun);
}
