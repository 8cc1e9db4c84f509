import { wrap } from 'comlink';
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { addDays } from '#calendar/gregorian.ts';
import { isSkyDayCached, skyDayCachePut, skyDayKey } from '#calendar/sky-day.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { fixFromSavedCity } from '#place/location/solar-observer.ts';
import type { AppServices } from '#services/services.ts';
import type { SkyDayComputer } from './sky-day.worker.ts';
import { skyDayPlace } from './sky-day-at.ts';

/** Computes today's and tomorrow's sun and moon beside the page, before somebody asks for them. */
export async function warmSkyDays({
  location,
  platform,
  settings,
}: Pick<AppServices, 'location' | 'platform' | 'settings'>): Promise<void> {
  const fix = (await fixFromSavedCity(location)) ?? location.fix;
  if (!fix) return;
  const clock = new ZoneClock(homeTimeZoneOf(settings, platform.zone), platform.zone);
  const today = clock.localDate(platform.clock.now());
  const wanted = [today, addDays(today, 1)]
    .map((date) => skyDayPlace(date, fix, clock))
    .filter((where) => !isSkyDayCached(skyDayKey(...where)));
  if (wanted.length === 0) return;
  const worker = new Worker(new URL('./sky-day.worker.ts', import.meta.url), { type: 'module' });
  try {
    const compute = wrap<SkyDayComputer>(worker);
    for (const where of wanted) skyDayCachePut(skyDayKey(...where), await compute(...where));
  } finally {
    worker.terminate();
  }
}
