/*
 * Turns an instant into a date in the device's zone, using the offset that holds at that instant,
 * so days stay right across a clock change. The two text forms differ in padding; stored days are
 * compared as text, so a stored key has to keep to one form.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import type { Clock } from '#platform/clock.ts';
import type { DeviceClockZone } from '#platform/device-zone.ts';

/** The device's clock, by which reports are counted. */
export interface ReportClock {
  readonly clock: Clock;
  readonly zone: DeviceClockZone;
}

export const dateAt = ({ zone }: ReportClock, instantMs: number) =>
  readingAt(instantMs, zone.offsetMinutesAt(instantMs));

/** 2025-03-03 */
export const dayTextAt = (device: ReportClock, instantMs: number): string =>
  gregorianDateText(dateAt(device, instantMs));

export const dayTextNow = (device: ReportClock): string => dayTextAt(device, device.clock.now());

/** 2025-3-3, as the counters of a day have it. */
export function counterDay(device: ReportClock): string {
  const { year, month, day } = dateAt(device, device.clock.now());
  return `${year}-${month}-${day}`;
}
