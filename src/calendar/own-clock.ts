import { bisect } from './bisect.ts';
import { msPerDay, msPerMinute } from './clock-reading.ts';
import {
  correctTimeZone,
  lookupTimeZone,
  periodAt,
  type ZonePeriod,
  zonesKnownUntilMs,
} from './time-zones.ts';
import type { DeviceZone } from './zone-clock.ts';

const weekMs = 7 * msPerDay;
const yearMs = 365 * msPerDay;

/** When it begins to be so; what lasts for less than a week may be missed. */
function beginningOf(
  isSo: (instantMs: number) => boolean,
  fromMs: number,
  untilMs: number,
): number | undefined {
  if (isSo(fromMs)) return fromMs;
  for (let atMs = fromMs + weekMs; atMs < untilMs; atMs += weekMs)
    if (isSo(atMs)) return Math.round(bisect(isSo, atMs - weekMs, atMs));
  return undefined;
}

/** How the device's clocks run from an instant on. */
function ownPeriods(device: DeviceZone, fromMs: number, untilMs: number): readonly ZonePeriod[] {
  const periods: ZonePeriod[] = [];
  for (let startMs: number | undefined = fromMs; startMs !== undefined; ) {
    const offsetMinutes = device.offsetMinutesAt(startMs);
    const isOther = (atMs: number) => device.offsetMinutesAt(atMs) !== offsetMinutes;
    const nextMs = beginningOf(isOther, startMs, untilMs);
    const endMs = nextMs ?? Number.POSITIVE_INFINITY;
    periods.push({
      ...{ startMs, endMs, offsetMinutes, offsetSeconds: (offsetMinutes * msPerMinute) / 1000 },
      // No summer is longer, and clocks go back after it.
      isSummer: endMs - startMs < 0.75 * yearMs && device.offsetMinutesAt(endMs) < offsetMinutes,
      abbreviation: device.abbreviationAt(startMs),
    });
    startMs = nextMs;
  }
  return periods;
}

/**
 * Countries change their rules, and a device may have heard of it when this app hasn't, or the other
 * way round. For its own zone the device is right, since people see its clock; but not for the past.
 */
export function heedOwnClock(device: DeviceZone, nowMs: number): void {
  const zone = lookupTimeZone(device.id);
  if (!zone) return;
  const isOther = (atMs: number) =>
    periodAt(zone, atMs).offsetMinutes !== device.offsetMinutesAt(atMs);
  const knownUntilMs = zonesKnownUntilMs();
  // After a flight a device may tell its new zone, and still have the clock of the old one.
  const longAgo = [knownUntilMs - 4 * yearMs, knownUntilMs - 3 * yearMs] as const;
  if (beginningOf(isOther, ...longAgo) !== undefined) return;
  const fromMs = beginningOf(isOther, knownUntilMs, nowMs + yearMs);
  if (fromMs === undefined) return;
  const past = zone.periods.filter(({ startMs }) => startMs < fromMs);
  const last = { ...past.pop()!, endMs: fromMs };
  const own = ownPeriods(device, fromMs, nowMs + 30 * yearMs);
  correctTimeZone({ ...zone, periods: [...past, last, ...own] });
}
