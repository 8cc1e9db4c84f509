import { useEffect, useState } from 'react';
import type { LocationService } from '#place/location/location-service.ts';
import { observerPlaceRevision, solarObserverMode } from '#place/location/solar-observer.ts';
import { useServices } from '#services/use-services.ts';
import { type DayPlace, knownDayPlace } from './day-place.ts';

export interface SoughtPlace extends DayPlace {
  /** What may still come by itself: the chosen city, or the place of the device. */
  readonly sought: 'city' | 'device' | undefined;
}

/** What is known at once: a city has to be looked up, and a device may have to be found. */
function placeAtHand(service: LocationService): SoughtPlace {
  const nothing = { fix: undefined, city: undefined };
  if (solarObserverMode(service.settings) === 'city') return { ...nothing, sought: 'city' };
  if (service.permissionStatus !== 'authorized') return { ...nothing, sought: undefined };
  return { ...nothing, fix: service.fix, sought: 'device' };
}

async function findDevice(service: LocationService): Promise<void> {
  const status = await service.refreshPermissionStatus();
  if (status === 'authorized') await service.currentFix();
}

const isSamePlace = (a: SoughtPlace, b: SoughtPlace): boolean =>
  a.fix?.latE2 === b.fix?.latE2 &&
  a.fix?.lonE2 === b.fix?.lonE2 &&
  a.fix?.source === b.fix?.source &&
  a.city?.id === b.city?.id &&
  a.sought === b.sought;

/** The place by which days are reckoned, followed wherever it is set or found. */
export function useDayPlace(): SoughtPlace {
  const { location: service } = useServices();
  const [place, setPlace] = useState(() => placeAtHand(service));
  useEffect(() => {
    let latest = 0;
    let { sought } = placeAtHand(service);
    const read = async () => {
      latest += 1;
      const turn = latest;
      const known = await knownDayPlace(service);
      if (turn !== latest) return;
      const next = { ...known, sought };
      setPlace((before) => (isSamePlace(before, next) ? before : next));
    };
    void read();
    void findDevice(service)
      .catch(() => {})
      .then(() => {
        sought = undefined;
        return read();
      });
    const stops = [service, observerPlaceRevision].map((source) =>
      source.listen(() => void read()),
    );
    return () => {
      latest += 1;
      for (const stop of stops) stop();
    };
  }, [service]);
  return place;
}
