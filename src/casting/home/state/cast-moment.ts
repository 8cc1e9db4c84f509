import { type ClockReading, readingOn, wallMsOf } from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { type MomentSnapshot, momentSnapshotAt } from '#calendar/moment.ts';
import { solarTimeOffsetSeconds } from '#calendar/solar-time.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import { trueSolarTimeEnabled } from '#place/location/solar-observer.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { CastInput } from './cast-input.ts';

/** Set where the user has chosen another time than now; all methods but this one are for now. */
export const chosenTimeOf = (input: CastInput, method: string): number | undefined =>
  method === 'time' && input.timeMode === 'chosen' ? input.chosenTimeMs : undefined;

interface MomentOf {
  readonly settings: AppSettings;
  readonly device: DeviceZone;
  /** Whose solar time counts, if it may. */
  readonly fix: LocationFix | undefined;
}

/** What the calendar says of an instant, by the user's settings. */
export function momentSnapshotFor(
  instantMs: number,
  { settings, device, fix }: MomentOf,
): MomentSnapshot {
  const offsetMinutes = device.offsetMinutesAt(instantMs);
  const usesSun = fix !== undefined && trueSolarTimeEnabled(settings);
  return momentSnapshotAt(instantMs, offsetMinutes, {
    dayPolicy: settings.dayPolicy,
    offsetAt: (atMs) => device.offsetMinutesAt(atMs),
    solarDeltaSeconds: usesSun
      ? solarTimeOffsetSeconds(instantMs, fix.lonE2, offsetMinutes)
      : undefined,
  });
}

/**
 * An instant in a double-hour (0 is 子) of a date, as near to its middle as clocks show that day: in
 * spring they may skip the middle. That of 子 is the midnight with which the date begins.
 */
export function instantInDoubleHour(
  date: GregorianDate,
  branch: number,
  device: DeviceZone,
): number {
  const clock = new ZoneClock('', device);
  const middle = branch * 120;
  const readings = Array.from({ length: 24 * 60 }, (_, minute) => minute)
    .filter((minute) => hourBranchOf(Math.floor(minute / 60)) === branch)
    .sort((a, b) => Math.abs(a - middle) - Math.abs(b - middle))
    .map((minute) => readingOn(date, Math.floor(minute / 60), minute % 60));
  const isShown = (reading: ClockReading) =>
    wallMsOf(clock.toLocal(clock.fromLocal(reading))) === wallMsOf(reading);
  return clock.fromLocal(readings.find(isShown) ?? readings[0]!);
}
