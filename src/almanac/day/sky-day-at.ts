import { readingOn } from '#calendar/clock-reading.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { type SkyDay, skyDayCached } from '#calendar/sky-day.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import type { LocationFix } from '#place/location/location-fix.ts';

type SkyDayPlace = Parameters<typeof skyDayCached>;

/** By what a day's sun and moon are computed, and remembered. */
export function skyDayPlace(
  { year, month, day }: GregorianDate,
  { latE2, lonE2 }: LocationFix,
  clock: ZoneClock,
): SkyDayPlace {
  const noonMs = clock.fromLocal(readingOn({ year, month, day }, 12));
  return [year, month, day, latE2 / 100, lonE2 / 100, clock.offsetMinutesAt(noonMs)];
}

export const skyDayAt = (date: GregorianDate, fix: LocationFix, clock: ZoneClock): SkyDay =>
  skyDayCached(...skyDayPlace(date, fix, clock));
