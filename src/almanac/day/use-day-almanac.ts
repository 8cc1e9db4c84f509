import { useMemo } from 'react';
import { trueSolarTimeEnabled } from '#place/location/solar-observer.ts';
import { useHomeTimeZone } from '#services/use-home-time-zone.ts';
import { useServices } from '#services/use-services.ts';
import { DayAlmanac } from './day-almanac.ts';
import type { DayPlace } from './day-place.ts';

/** The days as the user reckons them; another almanac once zone, boundary or place are others. */
export function useDayAlmanac({ fix }: DayPlace): DayAlmanac {
  const { platform, settings } = useServices();
  const zoneId = useHomeTimeZone();
  const { dayPolicy } = settings;
  const apparentSolarTime = trueSolarTimeEnabled(settings);
  // Whoever lives by the clock keeps the days that are known when a place is found.
  const longitudeE2 = apparentSolarTime ? fix?.lonE2 : undefined;
  return useMemo(
    () =>
      new DayAlmanac({
        platform,
        zoneId,
        settings: { dayPolicy, apparentSolarTime, longitudeE2 },
      }),
    [platform, zoneId, dayPolicy, apparentSolarTime, longitudeE2],
  );
}
