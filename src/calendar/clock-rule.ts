import { floorMod } from '#base/numbers.ts';
import { epochDayNumber } from './clock-reading.ts';
import { dayNumberOf, monthLength } from './gregorian.ts';

/** How the clocks of a zone run for a time. */
export interface ClockType {
  readonly offsetSeconds: number;
  readonly isSummer: boolean;
  readonly abbreviation: string;
}

export interface ClockChange {
  readonly atSeconds: number;
  readonly type: ClockType;
}

/** A day such as the last Sunday in March, and a time on it. */
interface YearlyMoment {
  readonly month: number;
  /** 1 to 5; 5 is the last one of the month. */
  readonly week: number;
  /** 0 for Sunday. */
  readonly weekday: number;
  readonly seconds: number;
}

/** The rule by which clocks go on changing every year. */
export interface ClockRule {
  readonly changes: readonly { readonly moment: YearlyMoment; readonly to: ClockType }[];
}

/**
 * Reads a rule such as CET-1CEST,M3.5.0,M10.5.0/3 (the TZ texts of POSIX). Nothing for a zone that
 * has left its clocks alone. Some zones write their winter as a summer time that goes back; here
 * summer is always the later clock.
 */
export function parseClockRule(text: string): ClockRule | undefined {
  const [clocks = '', summerStart, summerEnd] = text.split(',');
  if (summerStart === undefined || summerEnd === undefined) return undefined;
  const parts = clocks.match(/^(<.+?>|[A-Za-z]+)([-+\d:]+)(<.+?>|[A-Za-z]+)([-+\d:]+)?$/);
  if (!parts) throw new Error(`Unreadable clock rule: ${text}`);
  const [, firstName = '', firstBehind = '', secondName = '', secondBehind] = parts;
  const first = -secondsOf(firstBehind);
  const second = secondBehind === undefined ? first + 3600 : -secondsOf(secondBehind);
  const typeOf = (offsetSeconds: number, name: string) => ({
    offsetSeconds,
    isSummer: offsetSeconds === Math.max(first, second),
    abbreviation: name.replace(/[<>]/g, ''),
  });
  return {
    changes: [
      { moment: parseMoment(summerStart), to: typeOf(second, secondName) },
      { moment: parseMoment(summerEnd), to: typeOf(first, firstName) },
    ],
  };
}

function parseMoment(text: string): YearlyMoment {
  const parts = text.match(/^M(\d+)\.(\d)\.(\d)(?:\/(.+))?$/);
  if (!parts) throw new Error(`Unreadable day of a clock rule: ${text}`);
  const [month, week, weekday] = parts.slice(1, 4).map(Number) as [number, number, number];
  return { month, week, weekday, seconds: secondsOf(parts[4] ?? '2') };
}

/** Of 5:30, -3 or 24. */
function secondsOf(text: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = text.replace(/^[-+]/, '').split(':').map(Number);
  const size = hours * 3600 + minutes * 60 + seconds;
  return text.startsWith('-') ? -size : size;
}

/** The changes of one year, in order. */
export function clockChangesIn(year: number, { changes }: ClockRule): ClockChange[] {
  return changes
    .map(({ moment, to }, i) => {
      const before = changes[1 - i]!.to.offsetSeconds;
      const midnight = (dayOfMoment(year, moment) - epochDayNumber) * 86400;
      return { atSeconds: midnight + moment.seconds - before, type: to };
    })
    .sort((a, b) => a.atSeconds - b.atSeconds);
}

function dayOfMoment(year: number, { month, week, weekday }: YearlyMoment): number {
  const first = dayNumberOf({ year, month, day: 1 });
  const firstMatch = first + floorMod(weekday - (first + 1), 7);
  const match = firstMatch + 7 * (week - 1);
  return match < first + monthLength(year, month) ? match : match - 7;
}
