/*
 * Looks up the sun and moon of a date at a location through the shared cache. The fix holds
 * hundredths of a degree, so a latE2 of 3568 is passed on as 35.68.
 */
import { daySpanOf } from '#calendar/day-division.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { type SkyDay, skyDayCached } from '#calendar/sky-day.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import type { LocationFix } from '#place/location/location-fix.ts';

/**
 * Derived from skyDayCached, so the tuple always fits its parameters.
 */
type SkyDayPlace = Parameters<typeof skyDayCached>;

/** By what a day's sun and moon are computed, and remembered. */
export const skyDayPlace = (
  date: GregorianDate,
  { latE2, lonE2 }: LocationFix,
  clock: ZoneClock,
): SkyDayPlace => [daySpanOf(clock, date), latE2 / 100, lonE2 / 100];

export const skyDayAt = (date: GregorianDate, fix: LocationFix, clock: ZoneClock): SkyDay =>
  skyDayCached(...skyDayPlace(date, fix, clock));
