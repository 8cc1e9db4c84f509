/*
 * Turns wall-clock readings at a birthplace into instants and back. The civil year of the birth
 * picks the way: up to 1927 through the historical zone functions, from 1928 on through a
 * ZoneClock. Callers get the same three methods either way.
 */
import { type ClockReading, readingOfWallMs } from '#calendar/clock-reading.ts';
import {
  HistoricalZonedTime,
  historicalUtcOffsetMinutes,
  historicalUtcOffsetSeconds,
} from '#calendar/historical-zones.ts';
import { canonicalZoneId } from '#calendar/time-zones.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';

/** The clocks of a birthplace in the year of the birth. */
export interface BirthClock {
  fromLocal(reading: ClockReading): number;
  toLocal(instantMs: number): ClockReading;
  offsetMinutesAt(instantMs: number): number;
}

const lastYearOfOldClocks = 1927;

/** A birth names its own zone, so nobody asks the device. */
const noDevice: DeviceZone = {
  id: 'UTC',
  offsetMinutesAt: () => 0,
  abbreviationAt: () => 'UTC',
};

export function birthClock(timezone: string, year: number): BirthClock {
  const zoneId = canonicalZoneId(timezone);
  if (year > lastYearOfOldClocks) return new ZoneClock(zoneId, noDevice);
  return {
    fromLocal: (reading) => HistoricalZonedTime.fromLocal(zoneId, reading),
    // Seconds rather than minutes, since local mean times weren't whole minutes away from UTC; a
    // rounded offset would shift the reading.
    toLocal: (instantMs) =>
      readingOfWallMs(instantMs + historicalUtcOffsetSeconds(zoneId, instantMs) * 1000),
    offsetMinutesAt: (instantMs) => historicalUtcOffsetMinutes(zoneId, instantMs),
  };
}
