/*
 * Derives from a single solar term status which term begins on the local day, at what time, and
 * how far off the next one is. A term of today may be still to come or already under way, so its
 * name and time are taken from either side of the status.
 */
import { formatHourMinute } from '#calendar/clock-reading.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { solarTermStatus } from '#calendar/moment.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import type { TermDayFacts } from './guidance-context.ts';

/**
 * Whether a term begins today, and when the next one does. Terms count days from midnight, whenever
 * the user's own begin.
 */
export function termDayFacts(nowMs: number, clock: ZoneClock): TermDayFacts {
  const offsetAt = (instantMs: number) => clock.offsetMinutesAt(instantMs);
  const status = solarTermStatus(nowMs, offsetAt(nowMs), offsetAt);
  const { current, currentStart, next, nextStart, daysSince, nextTermToday } = status;
  // For a term at 23:48, at 22:00 it's still `next` and `nextTermToday` holds; at 23:50 it has
  // become `current` with `daysSince` 0. Both count as beginning today.
  const beginsToday = nextTermToday || daysSince === 0;
  const start = nextTermToday ? nextStart : currentStart;
  // While today's term is still ahead, the fields for the next one stay undefined, since they
  // would name the same term. Otherwise calendar days are counted, not spans of 24 hours: 5 to 21
  // June is 16.
  return {
    termToday: beginsToday ? (nextTermToday ? next : current) : undefined,
    termTimeToday: beginsToday ? formatHourMinute(start) : undefined,
    nextTerm: nextTermToday ? undefined : next,
    daysToNextTerm: nextTermToday
      ? undefined
      : dayNumberOf(nextStart) - dayNumberOf(clock.localDate(nowMs)),
  };
}
