import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import { locationPermissionRequested } from '#place/location/location-permission.ts';
import type { LocationService } from '#place/location/location-service.ts';
import {
  type ClockBasis,
  cityForReadingPlace,
  clockBasisOf,
  observerPlace,
  type SolarHint,
  solarHintFor,
  solarHintShown,
  trueSolarTimeEnabled,
  usesApparentSolarTime,
} from '#place/location/solar-observer.ts';
import { cityForDeviceTimeZone } from '#place/location/zone-city.ts';
import type { CastingRequest } from '#signs/engine/casting-request.ts';

/** By which clock a sign's hour was reckoned, and where, named for the reader's language. */
export async function readingClockBasisFor(
  request: CastingRequest,
  service: LocationService,
  languageTag: string,
): Promise<ClockBasis> {
  if (usesApparentSolarTime(request)) {
    const index = await service.loadCityIndex();
    const city = cityForReadingPlace(request, index);
    const placeLabel = city && localizedCityName(city, languageTag);
    return { kind: 'solar', placeLabel, source: request.observerSource, cityId: city?.id };
  }
  const place = await observerPlace(service);
  if (!place) return clockBasisOf(request);
  const { city, source } = place;
  // Whoever has moved since then would read the name of a place that the sign knows nothing of.
  const there = resolveZoneOffset(city.zone, request.instantMs, service.platform.zone);
  if (there?.offsetMinutes !== request.tzOffsetMinutes) return clockBasisOf(request);
  return {
    kind: 'known',
    placeLabel: localizedCityName(city, languageTag),
    source,
    cityId: city.id,
  };
}

/** How far the Sun lies from the clock, for those who were never told and never chose. */
export async function loadSolarTimeHint(
  request: CastingRequest,
  service: LocationService,
): Promise<SolarHint | undefined> {
  const { settings, platform } = service;
  const isAboutClock = !['observed', 'daily'].includes(request.methodKind);
  const wasTold =
    solarHintShown(settings) ||
    trueSolarTimeEnabled(settings) ||
    locationPermissionRequested(settings);
  if (!isAboutClock || usesApparentSolarTime(request) || wasTold) return undefined;
  if ((await service.refreshPermissionStatus()) !== 'notDetermined') return undefined;
  const index = await service.loadZoneCities();
  const { zone, locale, clock } = platform;
  const city = cityForDeviceTimeZone(index, zone.id, locale.languageTags());
  if (!city) return undefined;
  const clockSeconds = zone.offsetMinutesAt(clock.now()) * 60;
  return solarHintFor(roundHalfAwayFromZero(city.longitude * 240) - clockSeconds);
}
