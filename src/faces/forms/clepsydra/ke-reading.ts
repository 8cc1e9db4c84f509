import { floorMod } from '#base/numbers.ts';
import { type ClockReading, msPerDay } from '#calendar/clock-reading.ts';

/** The day in a hundred parts, counted from 23:00. */
export interface KeReading {
  /** 0 to 99. */
  readonly ke: number;
  readonly msIntoKe: number;
  readonly msSince2300: number;
}

const msPerKe = msPerDay / 100;

export function keReadingAt({ hour, minute, second, millisecond }: ClockReading): KeReading {
  const msOfDay = ((hour * 60 + minute) * 60 + second) * 1000 + millisecond;
  const msSince2300 = floorMod(Math.floor(msOfDay) + 3_600_000, msPerDay);
  return {
    ke: Math.floor(msSince2300 / msPerKe),
    msIntoKe: msSince2300 % msPerKe,
    msSince2300,
  };
}

export const keBranch = ({ msSince2300 }: KeReading): number =>
  Math.floor(msSince2300 / 7_200_000) % 12;

/** How many parts of the day have run into the vessel, with their fraction. */
export const keRun = ({ ke, msIntoKe }: KeReading): number => ke + msIntoKe / msPerKe;

/** Where the water stands, in units of the drawing: it rises by 1.6 with each ke. */
export const waterLevel = (reading: KeReading): number => 314 - 1.6 * keRun(reading);
