/*
 * Builds a test of whether a given instant falls on a day that already has a cast. The days are
 * gathered once, so a cast made later needs a new test.
 */
import { type DaySettings, dayKeysInZone, homeTimeZoneOf } from '#calendar/day-keys.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { aroundDayMs } from '#store/readings/sign-history.ts';

export interface CastServices {
  readonly readings: { readonly current: Pick<ScopeReadings, 'ownCasts'> };
  readonly settings: DaySettings;
  readonly platform: { readonly zone: DeviceZone };
}

/** Tells of the days from now on whether their card is there. */
export function castDayTest(
  { readings, settings, platform }: CastServices,
  nowMs: number,
): (instantMs: number) => boolean {
  const { zone } = platform;
  const dayKeyAt = dayKeysInZone(homeTimeZoneOf(settings, zone), settings.dayPolicy, zone);
  const { ownCasts } = readings.current;
  // The list must run from newest to oldest: the first cast older than the margin ends the search,
  // and it and those after it are dropped. With -1 none is too old.
  const past = ownCasts.findIndex(({ instantMs }) => instantMs < nowMs - aroundDayMs);
  const recent = past < 0 ? ownCasts : ownCasts.slice(0, past);
  const days = new Set(recent.map(({ instantMs }) => dayKeyAt(instantMs)));
  return (instantMs) => days.has(dayKeyAt(instantMs));
}
