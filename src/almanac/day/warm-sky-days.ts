/*
 * Fills the sky-day cache for two dates in a module worker, so that the computing stays off the
 * page's thread. The dates are counted in the home time zone, while the sky itself is worked out
 * by the clock of the known place. Without a fix, or with both days cached, no worker is started.
 */
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { addDays } from '#calendar/gregorian.ts';
import { isSkyDayCached, skyDayCachePut, skyDayKey } from '#calendar/sky-day.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { withWorker } from '#platform/with-worker.ts';
import type { AppServices } from '#services/services.ts';
import { clockOfPlace, knownDayPlace } from './day-place.ts';
import type { SkyDayComputer } from './sky-day.worker.ts';
import { skyDayPlace } from './sky-day-at.ts';

/** Computes today's and tomorrow's sun and moon beside the page, before somebody asks for them. */
export async function warmSkyDays({
  location,
  platform,
  settings,
}: Pick<AppServices, 'location' | 'platform' | 'settings'>): Promise<void> {
  const place = await knownDayPlace(location);
  const { fix } = place;
  if (!fix) return;
  const home = new ZoneClock(homeTimeZoneOf(settings, platform.zone), platform.zone);
  const today = home.localDate(platform.clock.now());
  const clock = clockOfPlace(place, platform.zone);
  // Each item is the argument list for both the cache key and the worker call, so the two can't
  // disagree on day or place.
  const wanted = [today, addDays(today, 1)]
    .map((date) => skyDayPlace(date, fix, clock))
    .filter((where) => !isSkyDayCached(skyDayKey(...where)));
  if (wanted.length === 0) return;
  const worker = new Worker(new URL('./sky-day.worker.ts', import.meta.url), { type: 'module' });
  await withWorker<SkyDayComputer, void>(worker, async (compute) => {
    // Each day is cached as soon as it is there, so a failure on the second still keeps the first.
    for (const where of wanted) skyDayCachePut(skyDayKey(...where), await compute(...where));
  });
}
