import { useEffect, useState } from 'react';
import { withinMs } from '#base/time-limit.ts';
import type { CityRecord } from '#place/location/city-index.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { fixFromSavedCity, observerPlaceRevision } from '#place/location/solar-observer.ts';
import { useServices } from '#services/use-services.ts';

/** Whose sunrise is shown. */
export interface DayPlace {
  readonly fix: LocationFix | undefined;
  readonly city: CityRecord | undefined;
  /** Whether a place may still come by itself; until then nobody is asked for one. */
  readonly isSought: boolean;
}

/** Longer than this, people aren't left without a way to set a place. */
const patienceMs = 1000;

/** The chosen city, else where the device was last found. */
async function knownPlace(service: LocationService): Promise<Omit<DayPlace, 'isSought'>> {
  const chosen = await fixFromSavedCity(service).catch(() => undefined);
  const found = service.permissionStatus === 'authorized' ? service.fix : undefined;
  const fix = chosen ?? found;
  const index = fix && (await service.cityIndexOrNothing());
  return { fix, city: index?.cityById(fix?.cityId) };
}

async function findDevice(service: LocationService): Promise<void> {
  const status = await service.refreshPermissionStatus();
  if (status === 'authorized') await service.currentFix();
}

const isSamePlace = (a: DayPlace, b: DayPlace): boolean =>
  a.fix?.latE2 === b.fix?.latE2 &&
  a.fix?.lonE2 === b.fix?.lonE2 &&
  a.fix?.source === b.fix?.source &&
  a.city?.id === b.city?.id &&
  a.isSought === b.isSought;

/** The place by which days are reckoned, followed wherever it is set or found. */
export function useDayPlace(): DayPlace {
  const { location: service } = useServices();
  const [place, setPlace] = useState<DayPlace>({ fix: undefined, city: undefined, isSought: true });
  useEffect(() => {
    let latest = 0;
    let isSought = true;
    const read = async () => {
      latest += 1;
      const turn = latest;
      const known = await knownPlace(service);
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
