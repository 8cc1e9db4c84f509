/*
 * Gathers what a calendar of seals shows into one value. The home time zone gives the clock, the
 * clock gives the number of the present day, and both decide, along with the services and the day
 * policy, when the callback over the readings is made anew. That callback lays out the months
 * around today, takes the signs since the earliest of them and groups these by day.
 */
import { useMemo } from 'react';
import { readingOn } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate, gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { groupSignsByDay, type SignDayIndex } from '#days/day-index.ts';
import { sealedTermChallenges, type TermChallengeProgress } from '#days/term-challenge-progress.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useFromReadings } from '#services/use-from-readings.ts';
import { useHomeTimeZone } from '#services/use-home-time-zone.ts';
import { useServices } from '#services/use-services.ts';
import { type Month, monthsAround } from './calendar-months.ts';

export interface SealCalendar {
  readonly clock: ZoneClock;
  readonly today: GregorianDate;
  readonly months: readonly Month[];
  readonly index: SignDayIndex;
  readonly sealed: readonly TermChallengeProgress[];
}

/** The user's seals around today, followed through every change. Its days begin at midnight. */
export function useSealCalendar(): SealCalendar {
  const services = useServices();
  const { settings, platform } = services;
  const zoneId = useHomeTimeZone();
  const clock = useMemo(() => new ZoneClock(zoneId, platform.zone), [zoneId, platform.zone]);
  // The number stays the same from one midnight to the next, so as a dependency it changes with
  // the date and not with the time.
  const dayNumber = useByClock((nowMs) => dayNumberOf(clock.localDate(nowMs)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: challenges go by the user's own days
  return useFromReadings(
    (readings) => {
      const nowMs = services.platform.clock.now();
      const today = gregorianFromDayNumber(dayNumber);
      const months = monthsAround(today);
      // The earliest month goes by year before month: December 2024 comes before January 2025, as
      // the years already differ by -1. A sorted copy leaves the order of `months` as it was.
      const [first] = months.toSorted((a, b) => a.year - b.year || a.month - b.month);
      const signs = readings.shelfSignsSince(clock.fromLocal(readingOn({ ...first!, day: 1 })));
      return {
        clock,
        today,
        months,
        index: groupSignsByDay(services, nowMs, { signs, civilMidnight: true }),
        sealed: sealedTermChallenges(services, nowMs),
      };
    },
    [services, clock, dayNumber, settings.dayPolicy],
  );
}
