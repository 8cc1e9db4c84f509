/*
 * Decides once per mount whether today's sweep is due, and plays it after the route has settled.
 * The day last swept is kept in preferences, so the claim outlasts the page.
 */
import { useState } from 'react';
import { type GregorianDate, gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { useServices } from '#services/use-services.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playSettleCueShared } from '#ui/sound/play-cues.ts';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';

const sweptDayKey = 'day_sky.sweep_day';

/** True once a day. */
function claimSweep(preferences: PreferencesStore, date: GregorianDate): boolean {
  // Written without padding, as in 2024-3-5. It is only compared for equality, so one stored value
  // is enough.
  const day = [date.year, date.month, date.day].join('-');
  if (textIn(preferences, sweptDayKey) === day) return false;
  void preferences.set(sweptDayKey, day);
  return true;
}

/** The first time on a day, its sky runs from midnight to now; after that it only settles. */
export function useDailySweep(scrub: TimeScrubController): void {
  const { preferences } = useServices().settings;
  const [isDue] = useState(() => {
    // Checked before claiming, so that a visit which cannot show the sweep does not use up the
    // day.
    if (!scrub.isOnToday || prefersReducedMotion()) return false;
    const isFirst = claimSweep(preferences, gregorianFromDayNumber(scrub.today.value));
    if (isFirst) scrub.awaitSweep();
    return isFirst;
  });
  useAfterRouteSettled(() => {
    if (!scrub.atRest.value) return;
    // Asked again because the scrub may have left today since the first render.
    if (isDue && scrub.isOnToday) scrub.sweepToday();
    else playSettleCueShared();
  });
}
