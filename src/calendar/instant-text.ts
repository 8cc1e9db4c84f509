import { ArgumentError } from '#base/argument-error.ts';
import { type ClockReading, instantOfReading, readingAt } from './clock-reading.ts';
import { gregorianDateText, isRealDate, twoDigits } from './gregorian.ts';

/**
 * 2025-03-04T05:06:07.123Z, or with six digits where there are microseconds. The ids of signs are
 * made from this text, so it never changes.
 */
export function instantText(instantMs: number): string {
  const microseconds = Math.round(instantMs * 1000);
  const reading = readingAt(Math.floor(microseconds / 1000), 0);
  const time = [reading.hour, reading.minute, reading.second].map(twoDigits).join(':');
  const fraction = String(reading.millisecond).padStart(3, '0');
  const rest = microseconds - Math.floor(microseconds / 1000) * 1000;
  const finer = rest === 0 ? '' : String(rest).padStart(3, '0');
  return `${gregorianDateText(reading)}T${time}.${fraction}${finer}Z`;
}

export interface WrittenInstant {
  readonly reading: ClockReading;
  /** Absent where the text names no zone. */
  readonly offsetMinutes: number | undefined;
}

const isoPattern = new RegExp(
  [
    String.raw`^(?<year>\d{4})-?(?<month>\d\d)-?(?<day>\d\d)`,
    String.raw`(?:[T ](?<hour>\d\d)(?::?(?<minute>\d\d)(?::?(?<second>\d\d)(?:[.,](?<fraction>\d+))?)?)?`,
    String.raw`(?:(?<utc>[Zz])|(?<sign>[+-])(?<hoursAhead>\d\d):?(?<minutesAhead>\d\d))?)?$`,
  ].join(''),
);

export function parseInstantText(text: string): WrittenInstant {
  const parts = isoPattern.exec(text)?.groups ?? {};
  const number = (part: string) => Number(parts[part] ?? 0);
  const reading = {
    year: number('year'),
    month: number('month'),
    day: number('day'),
    hour: number('hour'),
    minute: number('minute'),
    second: number('second'),
    millisecond: Number((parts.fraction ?? '').slice(0, 6).padEnd(6, '0')) / 1000,
  };
  // Where the text has another form, all parts are 0, which is no date either.
  if (!isRealDate(reading) || reading.hour > 23 || reading.minute > 59 || reading.second > 59) {
    throw new ArgumentError(`Not a date and time: ${text}`);
  }
  if (parts.utc) return { reading, offsetMinutes: 0 };
  if (!parts.sign) return { reading, offsetMinutes: undefined };
  const ahead = number('hoursAhead') * 60 + number('minutesAhead');
  return { reading, offsetMinutes: parts.sign === '-' ? -ahead : ahead };
}

/** The instant that a text tells, in whole milliseconds; nothing for what tells none. */
export function instantInText(value: unknown): number | undefined {
  if (typeof value !== 'string') return undefined;
  try {
    const { reading, offsetMinutes } = parseInstantText(value);
    return Math.floor(instantOfReading(reading, offsetMinutes ?? 0));
  } catch {
    return undefined;
  }
}
