import { useEffect, useReducer } from 'react';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import { useValue } from '#ui/use-value.ts';
import type { LocationService } from './location-service.ts';
import { countryOfDeviceZone } from './zone-city.ts';

/** The country whose clocks the device goes by, as far as that can be told at the moment. */
export function deviceCountry({ zoneCitiesAtHand, platform }: LocationService): string | undefined {
  if (!zoneCitiesAtHand) return undefined;
  const { zone, locale } = platform;
  return countryOfDeviceZone(zoneCitiesAtHand, zone.id, locale.languageTags());
}

export function useDeviceCountry(service: LocationService): string | undefined {
  useValue(deviceTimeZone);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!service.zoneCitiesAtHand) service.loadZoneCities().then(redraw, () => {});
  }, [service]);
  return deviceCountry(service);
}
