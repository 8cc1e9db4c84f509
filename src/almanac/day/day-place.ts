import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { CityRecord } from '#place/location/city-index.ts';
import { birthZoneForCity } from '#place/location/city-zone.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { fixFromSavedCity } from '#place/location/solar-observer.ts';

/** Whose sunrise is shown. */
export interface DayPlace {
  readonly fix: LocationFix | undefined;
  readonly city: CityRecord | undefined;
}

/** The chosen city, else where the device was last found. */
export async function knownDayPlace(service: LocationService): Promise<DayPlace> {
  const chosen = await fixFromSavedCity(service).catch(() => undefined);
  const found = service.permissionStatus === 'authorized' ? service.fix : undefined;
  const fix = chosen ?? found;
  const index = fix && (await service.cityIndexOrNothing());
  return { fix, city: index?.cityById(fix?.cityId) };
}

/** What clocks show there: those of the chosen city, or the device's own where that was found. */
export const clockOfPlace = ({ fix, city }: DayPlace, device: DeviceZone): ZoneClock =>
  new ZoneClock(fix?.source === 'city' && city ? birthZoneForCity(city) : device.id, device);
