/*
 * Creates the controller for the moment on show and keeps it in step with the clock while the page
 * is mounted. The controller lives in state and outlasts changes of almanac or signs; its
 * callbacks reach the current ones through a ref. openingMinute tells it at what time of day to
 * open a given day.
 */
import { useEffect, useRef, useState } from 'react';
import { dayNumberOf, type GregorianDate, gregorianFromDayNumber } from '#calendar/gregorian.ts';
import type { SignDayIndex } from '#days/day-index.ts';
import { useServices } from '#services/use-services.ts';
import { pacedCues, soundingCues } from '../day-sky/scrub-feedback.ts';
import { dayAt, minutesPerDay } from '../day-sky/scrub-range.ts';
import { halfDayHours } from '../day-sky/sun-arc.ts';
import { TimeScrubController } from '../day-sky/time-scrub-controller.ts';
import type { DayAlmanac } from './day-almanac.ts';
import { signsOn } from './day-signs.ts';

interface ScrubSource {
  readonly almanac: DayAlmanac;
  readonly signs: SignDayIndex['signsByDay'];
  readonly focusSignId: string | undefined;
}

const evening = 18 * 60;

/** A day to come opens just after sunrise, a past one at the hour of what was kept on it. */
function openingMinute(dayNumber: number, { almanac, signs, focusSignId }: ScrubSource): number {
  const { nowPosition, skyDays } = almanac;
  // Half the daylight before noon is sunrise, and 4 minutes are added: a half day of 6 hours gives
  // 364, or 06:04.
  if (dayAt(nowPosition) < dayNumber)
    return (12 - halfDayHours(skyDays.on(dayNumber).solarLongitude)) * 60 + 4;
  const kept = signsOn(signs, gregorianFromDayNumber(dayNumber));
  // The focused sign wins if it was kept on this day, otherwise the first one. A day without signs
  // opens at 18:00.
  const sign = kept.find(({ id }) => id === focusSignId) ?? kept[0];
  if (!sign) return evening;
  const { hour, minute, second } = almanac.clock.toLocal(sign.input.instantMs);
  // Seconds become a fraction, so 21:30:30 gives 1290.5. The cap keeps the result short of the
  // day's end, where the next day would begin.
  return Math.min(hour * 60 + minute + second / 60, minutesPerDay - 0.01);
}

const followEveryMs = 30_000;

/** The moment that the page shows, which goes along with the clock for as long as it is now. */
export function useScrub(date: GregorianDate | undefined, source: ScrubSource) {
  const latest = useRef(source);
  // Refreshed on each render, since the callbacks below are made only once and would otherwise
  // hold on to the first source.
  latest.current = source;
  const { lifecycle } = useServices().platform;
  // The date counts only here, on the first render; a later one does not move the controller.
  const [scrub] = useState(() => {
    const now = () => latest.current.almanac.nowPosition;
    return new TimeScrubController({
      dayNumber: date ? dayNumberOf(date) : dayAt(now()),
      now,
      openingMinute: (dayNumber) => openingMinute(dayNumber, latest.current),
      cues: pacedCues(soundingCues),
    });
  });
  // Besides the timer, a lifecycle change triggers an update at once, which saves waiting up to 30
  // seconds for the next tick.
  useEffect(() => {
    const follow = () => scrub.followClock();
    const timer = setInterval(follow, followEveryMs);
    const stopWatching = lifecycle.state.listen(follow);
    return () => {
      clearInterval(timer);
      stopWatching();
      scrub.stop();
    };
  }, [scrub, lifecycle]);
  return scrub;
}
