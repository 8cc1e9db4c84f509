import type { ClockReading } from './clock-reading.ts';
import { addDays, gregorianDateText } from './gregorian.ts';
import type { DayPolicy, PillarDayPolicy } from './pillars.ts';
import { clockInZone, type DeviceZone } from './zone-clock.ts';

/** What the user has set that decides which day it is. */
export interface DaySettings {
  readonly dayPolicy: DayPolicy;
  /** Nothing for a user who lives by the device's clock. */
  readonly storedHomeTimezone: string | undefined;
}

/** The day to which something at this hour belongs: 2024-02-10. */
export function dayKeyOf(
  year: number,
  month: number,
  day: number,
  hour: number,
  policy: PillarDayPolicy,
): string {
  const date = { year, month, day };
  return gregorianDateText(policy === 'zi_23' && hour > 22 ? addDays(date, 1) : date);
}

function dayKeyOfReading({ year, month, day, hour }: ClockReading, policy: PillarDayPolicy) {
  return dayKeyOf(year, month, day, hour, policy);
}

/** Tells the day of any instant: 2024-02-10. */
export function dayKeysInZone(
  zoneId: string,
  policy: PillarDayPolicy,
  device: DeviceZone,
): (instantMs: number) => string {
  const readingAt = clockInZone(zoneId, device);
  return (instantMs) => dayKeyOfReading(readingAt(instantMs), policy);
}

/** Empty where neither the settings nor the device name a zone. */
export function homeTimeZoneOf(
  { storedHomeTimezone }: Pick<DaySettings, 'storedHomeTimezone'>,
  device: DeviceZone,
): string {
  return storedHomeTimezone || device.id;
}

/** Stays the same until it is another day, by the clock or as the user reckons days. */
export function dayStamp(settings: DaySettings, instantMs: number, device: DeviceZone): string {
  const { dayPolicy } = settings;
  const zoneId = homeTimeZoneOf(settings, device);
  const keys = (['civil_00', dayPolicy] as const).map((policy) =>
    dayKeysInZone(zoneId, policy, device)(instantMs),
  );
  return [zoneId, dayPolicy, ...keys].join(' ');
}

export function dayKeyForSettings(
  settings: DaySettings,
  instantMs: number,
  device: DeviceZone,
): string {
  const homeZone = homeTimeZoneOf(settings, device);
  return dayKeysInZone(homeZone, settings.dayPolicy, device)(instantMs);
}
