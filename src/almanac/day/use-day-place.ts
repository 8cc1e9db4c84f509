import { useEffect, useState } from 'react';
import { withinMs } from '#base/time-limit.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { observerPlaceRevision } from '#place/location/solar-observer.ts';
import { useServices } from '#services/use-services.ts';
import { type DayPlace, knownDayPlace } from './day-place.ts';

export interface SoughtPlace extends DayPlace {
  /** Whether a place may still come by itself; until then nobody is asked for one. */
  readonly isSought: boolean;
}

/** Longer than this, people aren't left without a way to set a place. */
const patienceMs = 1000;

async function findDevice(service: LocationService): Promise<void> {
  const status = await service.refreshPermissionStatus();
  if (status === 'authorized') await service.currentFix();
}

const isSamePlace = (a: SoughtPlace, b: SoughtPlace): boolean =>
  a.fix?.latE2 === b.fix?.latE2 &&
  a.fix?.lonE2 === b.fix?.lonE2 &&
  a.fix?.source === b.fix?.source &&
  a.city?.id === b.city?.id &&
  a.isSought === b.isSought;

/** The place by which days are reckoned, followed wherever it is set or found. */
export function useDayPlace(): SoughtPlace {
  const { location: service } = useServices();
  const [place, setPlace] = useState<SoughtPlace>({
    fix: undefined,
    city: undefined,
    isSought: true,
  });
  useEffect(() => {
    let latest = 0;
    let isSought = true;
    const read = async () => {
      latest += 1;
      const turn = latest;
      const known = await knownDayPlace(service);
      if (turn !== latest) return;
      const next = { ...known, isSought };
      setPlace((before) => (isSamePlace(before, next) ? before : next));
    };
    void read();
    void withinMs(
      findDevice(service).catch(() => {}),
      patienceMs,
    ).then(() => {
      isSought = false;
      void read();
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
