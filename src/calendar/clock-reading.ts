import { floorMod } from '#base/numbers.ts';
import { dayNumberOf, type GregorianDate, gregorianFromDayNumber, twoDigits } from './gregorian.ts';

/**
 * What the calendar and the clock on a wall show. A reading knows no zone: only an offset makes an
 * instant (a number of milliseconds since the epoch) of it.
 */
export interface ClockReading extends GregorianDate {
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
  /** A fraction keeps the microseconds. */
  readonly millisecond: number;
}

export const msPerMinute = 60_000;
export const msPerDay = 86_400_000;
export const epochDayNumber = 2440588;

/** What a clock shows at the instant, where clocks run that many minutes ahead of UTC. */
export function readingAt(instantMs: number, offsetMinutes: number): ClockReading {
  return readingOfWallMs(instantMs + offsetMinutes * msPerMinute);
}

/** The instant at which a clock that many minutes ahead of UTC shows the reading. */
export function instantOfReading(reading: ClockReading, offsetMinutes: number): number {
  return wallMsOf(reading) - offsetMinutes * msPerMinute;
}

/**
 * A reading as one number, to add, compare and subtract: the milliseconds that a clock would have
 * run from 1970-01-01T00:00 to it. No instant, except where the clock shows UTC.
 */
export function wallMsOf(reading: ClockReading): number {
  return (
    (dayNumberOf(reading) - epochDayNumber) * msPerDay +
    ((reading.hour * 60 + reading.minute) * 60 + reading.second) * 1000 +
    reading.millisecond
  );
}

export function readingOfWallMs(wallMs: number): ClockReading {
  const ofDay = floorMod(wallMs, msPerDay);
  const dayNumber = Math.floor(wallMs / msPerDay) + epochDayNumber;
  const { year, month, day } = gregorianFromDayNumber(dayNumber);
  return {
    year,
    month,
    day,
    hour: Math.floor(ofDay / 3_600_000),
    minute: Math.floor(ofDay / msPerMinute) % 60,
    second: Math.floor(ofDay / 1000) % 60,
    millisecond: ofDay % 1000,
  };
}

/** The reading on that date, at midnight unless an hour is given. */
export function readingOn(
  { year, month, day }: GregorianDate,
  hour = 0,
  minute = 0,
  second = 0,
): ClockReading {
  return { year, month, day, hour, minute, second, millisecond: 0 };
}

export const formatMinuteOfDay = (minute: number): string =>
  formatHourMinute({ hour: Math.floor(minute / 60), minute: minute % 60 });

/** 07:05 */
export function formatHourMinute({ hour, minute }: Pick<ClockReading, 'hour' | 'minute'>): string {
  return `${twoDigits(hour)}:${twoDigits(minute)}`;
}
