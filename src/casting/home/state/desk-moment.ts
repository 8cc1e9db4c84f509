/*
 * Puts the instant, the moment snapshot and the place of the home screen into one value for a
 * desk. The clock is read once, so the instant, the moment and a place made from the observer
 * basis carry the same time. The place comes from the basis first, then from the observer fix,
 * then from the location service.
 */
import { type LocationFix, toHundredths } from '#place/location/location-fix.ts';
import type { DeskMoment, ToldByHome } from '#services/desk-frame.ts';
import { chosenTimeOf, momentSnapshotFor } from './cast-moment.ts';
import type { HomeCore } from './home-core.ts';
import { dailyHistory } from './home-day.ts';

/** Whose sky is over the home screen; the largest city of a time zone stands in for a place. */
function placeOf({ now, services }: HomeCore, nowMs: number): LocationFix | undefined {
  const { kind, latitude, longitude, cityId } = now.observerBasis;
  // Only undefined counts as missing: 0 is a real latitude on the equator and a real longitude at
  // Greenwich.
  if (latitude === undefined || longitude === undefined)
    return now.observerFix ?? services.location.fix;
  return {
    latE2: toHundredths(latitude),
    lonE2: toHundredths(longitude),
    source: kind === 'device' ? 'device' : 'city',
    cityId,
    distanceKm: 0,
    sampledAtMs: nowMs,
  };
}

/** The present, as a desk over the home screen shows it. */
export function deskMomentOf(core: HomeCore): DeskMoment {
  const { services, now, method } = core;
  const { settings, platform } = services;
  const instantMs = platform.clock.now();
  const { observerFix, observerBasis, castInput } = now;
  // The same rule as in HomeDay.refreshMomentSnapshot, but here a chosen time only takes away the
  // fix; the instant stays the present.
  const followsSun = method.key !== 'daily' && chosenTimeOf(castInput, method.key) === undefined;
  const moment = momentSnapshotFor(instantMs, {
    settings,
    device: platform.zone,
    fix: followsSun ? observerFix : undefined,
  });
  const fix = placeOf(core, instantMs);
  const { today } = dailyHistory(services);
  return {
    instantMs,
    moment,
    offsetAt: (atMs) => platform.zone.offsetMinutesAt(atMs),
    content: {
      ...(today && { sign: { id: today.id, hexagram: today.reading.primary.number } }),
      ...(fix && {
        place: {
          source: observerFix?.source ?? observerBasis.kind,
          lat: fix.latE2 / 100,
          lon: fix.lonE2 / 100,
        },
      }),
    } satisfies ToldByHome,
    fix,
  };
}
