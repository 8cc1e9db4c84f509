import { ArgumentError } from '#base/argument-error.ts';
import { type ClockReading, wallMsOf } from './clock-reading.ts';
import { lookupTimeZone, periodAt } from './time-zones.ts';

/** These offsets serve births up to 1927; after that the last of them goes on. */
const lastInstantMs = -1325462400000 - 1;

/** To the second, as the clocks of old ran. */
export function historicalUtcOffsetSeconds(zoneId: string, instantMs: number): number {
  const zone = lookupTimeZone(zoneId);
  if (!zone) {
    throw new ArgumentError(`Unknown historical timezone: ${zoneId}`, { value: zoneId });
  }
  return periodAt(zone, Math.min(instantMs, lastInstantMs)).offsetSeconds;
}

/**
 * The same in whole minutes, rounded up: a reading made with them never falls behind the clock, so
 * that a birth at midnight stays on its day.
 */
export function historicalUtcOffsetMinutes(zoneId: string, instantMs: number): number {
  return Math.ceil(historicalUtcOffsetSeconds(zoneId, instantMs) / 60) + 0;
}

/** Readings on the clocks of old. */
export const HistoricalZonedTime = {
  /**
   * The instant of a reading. One that occurs twice is the later of the two; one that is skipped
   * takes the offset before the change.
   */
  fromLocal(zoneId: string, reading: ClockReading): number {
    const wallMs = wallMsOf(reading);
    const offsetMsAt = (instantMs: number) => historicalUtcOffsetSeconds(zoneId, instantMs) * 1000;
    const firstOffset = offsetMsAt(wallMs);
    const first = wallMs - firstOffset;
    const secondOffset = offsetMsAt(first);
    const second = wallMs - secondOffset;
    return firstOffset >= secondOffset || offsetMsAt(second) === secondOffset ? second : first;
  },
};
