import { formatHourMinute } from '#calendar/clock-reading.ts';
import { type DaySettings, dayKeyForSettings, homeTimeZoneOf } from '#calendar/day-keys.ts';
import { dateTimeFromJulianDayToMinute, julianDayOf } from '#calendar/julian-day.ts';
import { solarTermAt } from '#calendar/solar-terms.ts';
import { type DeviceZone, toZoneTime } from '#calendar/zone-clock.ts';
import type { TermDayFacts } from './guidance-context.ts';
import { daysBetweenIsoDates } from './iso-days.ts';

/** Whether a term begins today, and when the next one does. */
export function termDayFacts(
  nowMs: number,
  todayKey: string,
  settings: DaySettings & Parameters<typeof homeTimeZoneOf>[0],
  device: DeviceZone,
): TermDayFacts {
  const term = solarTermAt(julianDayOf(nowMs));
  const beginOf = (julianDay: number) => {
    const atMs = dateTimeFromJulianDayToMinute(julianDay);
    return { atMs, day: dayKeyForSettings(settings, atMs, device) };
  };
  const now = { ...beginOf(term.startJd), name: term.current };
  const next = { ...beginOf(term.endJd), name: term.next };
  const today = [now, next].find(({ day }) => day === todayKey);
  const zone = homeTimeZoneOf(settings, device);
  const isAhead = next.day !== todayKey;
  return {
    termToday: today?.name,
    termTimeToday: today && formatHourMinute(toZoneTime(today.atMs, zone, device)),
    nextTerm: isAhead ? next.name : undefined,
    daysToNextTerm: isAhead ? daysBetweenIsoDates(todayKey, next.day) : undefined,
  };
}
