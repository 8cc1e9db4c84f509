import type { CityRecord } from './city-index.ts';
import type { LocationFix } from './location-fix.ts';
import type { LocationService } from './location-service.ts';
import { fixFromSavedCity } from './solar-observer.ts';
import { cityForDeviceTimeZone } from './zone-city.ts';

/** By what the sky over the home screen is reckoned. */
export interface ObserverBasis {
  /** A chosen city, the device's place, the largest city of its time zone, or only its clock. */
  readonly kind: 'city' | 'device' | 'zone' | 'clock';
  /** In degrees; absent where only the clock is known. */
  readonly latitude?: number | undefined;
  readonly longitude?: number | undefined;
  readonly cityId?: number | undefined;
  /** Named only where people are told of it. */
  readonly city?: CityRecord | undefined;
}

export const clockBasis: ObserverBasis = { kind: 'clock' };

export const isSameBasis = (a: ObserverBasis, b: ObserverBasis): boolean =>
  a.kind === b.kind &&
  a.latitude === b.latitude &&
  a.longitude === b.longitude &&
  a.cityId === b.cityId;

interface ResolveOptions {
  /** May ask the device where it is, if it knows no place yet. */
  readonly allowDeviceRead: boolean;
  readonly heldFix?: LocationFix | undefined;
}

const basisOfFix = (kind: 'city' | 'device', fix: LocationFix): ObserverBasis => ({
  kind,
  latitude: fix.latE2 / 100,
  longitude: fix.lonE2 / 100,
  cityId: fix.cityId,
});

/** The chosen city, else where the device is, else the largest city that keeps its clock. */
export async function resolveObserverBasis(
  service: LocationService,
  { allowDeviceRead, heldFix }: ResolveOptions,
): Promise<ObserverBasis> {
  const chosen = await fixFromSavedCity(service);
  if (chosen) {
    const city = (await service.loadCityIndex()).cityById(chosen.cityId);
    return { ...basisOfFix('city', chosen), city };
  }
  if (service.permissionStatus === 'authorized') {
    const known = heldFix?.source === 'device' ? heldFix : service.fix;
    const mayRead = !known && allowDeviceRead;
    const fix = mayRead ? await service.readDevicePosition().catch(() => undefined) : known;
    if (fix) return basisOfFix('device', fix);
  }
  const { zone, locale } = service.platform;
  const index = await service.loadZoneCities();
  const city = cityForDeviceTimeZone(index, zone.id, locale.languageTags());
  if (!city) return clockBasis;
  const { id: cityId, latitude, longitude } = city;
  return { kind: 'zone', latitude, longitude, cityId, city };
}
