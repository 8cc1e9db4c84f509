/*
 * Keeps the user's choice of whose solar time counts and turns it into coordinates, a city or a
 * short hint. The choice is a mode and a city id in the preferences, and every change through
 * store also raises the settings revision. A saved city comes before the device wherever a place
 * is resolved, and the device is turned to only when no such city is found. The later functions
 * work from a kept casting request or a number of seconds and do not consult the saved choice.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { flagIn, numberIn, textIn } from '#platform/preferences.ts';
import type { CastingRequest } from '#signs/engine/casting-request.ts';
import { placePreferences } from '#store/records/place-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { CityIndex, CityRecord } from './city-index.ts';
import { type LocationFix, toHundredths } from './location-fix.ts';
import type { LocationService } from './location-service.ts';
import { nearestCity, nearestCityPreferringPopulous } from './nearest-city.ts';

/** Whose solar time counts: that of the place where the device is, or of a chosen city. */
export type ObserverMode = 'device' | 'city';

const trueSolarTimeKey = placePreferences.trueSolarTime.key;
const modeKey = placePreferences.solarObserverMode.key;
const cityKey = placePreferences.solarCityId.key;
/**
 * Used as it is, without a user's scope, so the hint counts as shown for all users of the same
 * preferences.
 */
const hintKey = 'tessavel_solar_hint_shown';

/** Rises whenever the place may have changed by which solar time is reckoned. */
export const observerPlaceRevision = new ValueNotifier(0);

/**
 * An undefined value removes the key. The write is begun, then the revision rises, and only then
 * is the write awaited, so listeners hear of the change before the returned promise settles.
 */
async function store(
  settings: AppSettings,
  key: string,
  value: string | number | boolean | undefined,
) {
  const scoped = settings.userScopedKey(key);
  const stored =
    value === undefined
      ? settings.preferences.remove(scoped)
      : settings.preferences.set(scoped, value);
  settings.settingsRevision.value += 1;
  await stored;
}

export const trueSolarTimeEnabled = (settings: AppSettings): boolean =>
  flagIn(settings.preferences, settings.userScopedKey(trueSolarTimeKey)) ?? false;

export const setTrueSolarTime = (settings: AppSettings, on: boolean): Promise<void> =>
  store(settings, trueSolarTimeKey, on);

export function solarObserverMode(settings: AppSettings): ObserverMode | undefined {
  const mode = textIn(settings.preferences, settings.userScopedKey(modeKey));
  // Any other stored text counts as no choice at all.
  return mode === 'device' || mode === 'city' ? mode : undefined;
}

const setSolarObserverMode = (settings: AppSettings, mode: ObserverMode): Promise<void> =>
  store(settings, modeKey, mode);

export const solarCityId = (settings: AppSettings): number | undefined =>
  numberIn(settings.preferences, settings.userScopedKey(cityKey));

const setSolarCityId = (settings: AppSettings, id: number | undefined): Promise<void> =>
  store(settings, cityKey, id);

/** A chosen city, or without one the device's own place. */
export async function setObserver(
  settings: AppSettings,
  chosenCityId: number | undefined,
): Promise<void> {
  // Only undefined means the device. Going back to it also removes the old city id, so no stale
  // city is left behind.
  const mode = chosenCityId === undefined ? 'device' : 'city';
  // Both writes go through store, so the settings revision rises twice. The revision of the
  // observer's place is left to the caller.
  await Promise.all([setSolarCityId(settings, chosenCityId), setSolarObserverMode(settings, mode)]);
}

export function isObserverPolicySet(settings: AppSettings): boolean {
  const mode = solarObserverMode(settings);
  // The mode 'city' without an id is half a choice and counts as none.
  return mode === 'device' || (mode === 'city' && solarCityId(settings) !== undefined);
}

async function savedCity(service: LocationService): Promise<CityRecord | undefined> {
  const { settings } = service;
  // The mode decides: a stored city id is ignored unless the mode is 'city'.
  if (solarObserverMode(settings) !== 'city') return undefined;
  const id = solarCityId(settings);
  return id === undefined ? undefined : (await service.cityIndexOrNothing())?.cityById(id);
}

/**
 * Gives a saved city the shape of a device fix, so callers can treat both alike and tell them
 * apart by source. A latitude of 35.69 becomes 3569, the distance is 0 because the place is the
 * city itself, and the time is that of the call. Undefined means that no city was saved or that it
 * was not found.
 */
export async function fixFromSavedCity(service: LocationService): Promise<LocationFix | undefined> {
  const city = await savedCity(service);
  return (
    city && {
      latE2: toHundredths(city.latitude),
      lonE2: toHundredths(city.longitude),
      source: 'city',
      cityId: city.id,
      distanceKm: 0,
      sampledAtMs: service.platform.clock.now(),
    }
  );
}

/** The chosen city, else where the device is at the moment. */
export async function resolveCurrentFix(
  service: LocationService,
): Promise<LocationFix | undefined> {
  // A failure to read the device reaches the caller, unlike in observerPlace, which turns it into
  // no place.
  return (await fixFromSavedCity(service)) ?? service.readDevicePosition();
}

export interface ObserverPlace {
  readonly city: CityRecord;
  readonly source: ObserverMode;
}

/** The city that stands for the observer's place, as it is shown to the user. */
export async function observerPlace(service: LocationService): Promise<ObserverPlace | undefined> {
  const chosen = await savedCity(service);
  if (chosen) return { city: chosen, source: 'city' };
  if (service.permissionStatus !== 'authorized') return undefined;
  // A fix the service already holds is enough for a name; the device is read only when there is
  // none.
  const fix = service.fix ?? (await service.readDevicePosition().catch(() => undefined));
  const city = (await service.cityIndexOrNothing())?.cityById(fix?.cityId);
  return city && { city, source: 'device' };
}

/** How the hour of a kept reading was reckoned. */
export interface ClockBasis {
  readonly kind: 'clock' | 'solar' | 'known';
  readonly placeLabel?: string | undefined;
  readonly source?: string | undefined;
  readonly cityId?: number | undefined;
}

/**
 * The policy alone is not enough: without a stored offset the reading counts as reckoned by the
 * clock.
 */
export const usesApparentSolarTime = (request: CastingRequest): boolean =>
  request.clockPolicy === 'apparent_solar' && request.solarDeltaSeconds !== undefined;

export const clockBasisOf = (request: CastingRequest): ClockBasis =>
  usesApparentSolarTime(request)
    ? { kind: 'solar', source: request.observerSource }
    : { kind: 'clock' };

/** The city by which a reading's solar time was reckoned. */
export function cityForReadingPlace(
  request: CastingRequest,
  index: CityIndex,
): CityRecord | undefined {
  const { observerLatE2, observerLonE2, observerSource } = request;
  // Both coordinates are compared with undefined, so 0 on the equator or the prime meridian is a
  // valid place. An empty index has no nearest city to give.
  if (observerLatE2 === undefined || observerLonE2 === undefined || index.size === 0) {
    return undefined;
  }
  // Coordinates that came from a chosen city lie within rounding of that city, so the plain
  // nearest one finds it again. For other sources the search that favours populous cities is used.
  const find = observerSource === 'city' ? nearestCity : nearestCityPreferringPopulous;
  return find(index, observerLatE2 / 100, observerLonE2 / 100).city;
}

/** How far solar time lies from the clock, roughly. */
export interface SolarHint {
  readonly ahead: boolean;
  readonly unit: 'minutes' | 'hours';
  readonly amount: number;
}

/**
 * Rounds to tens of minutes and changes to hours once that gives 60. So 2000 seconds give 30
 * minutes, 3300 give one hour and 5400 give two. Below 1800 seconds there is no hint.
 */
export function solarHintFor(offsetSeconds: number): SolarHint | undefined {
  const seconds = Math.abs(offsetSeconds);
  if (seconds < 1800) return undefined;
  // Small offsets have already returned, so this tells only the sign.
  const ahead = offsetSeconds >= 1;
  const tens = roundHalfAwayFromZero(seconds / 600) * 10;
  if (tens < 59) return { ahead, unit: 'minutes', amount: tens };
  return { ahead, unit: 'hours', amount: Math.max(1, roundHalfAwayFromZero(seconds / 3600)) };
}

export const solarHintShown = (settings: AppSettings): boolean =>
  flagIn(settings.preferences, hintKey) ?? false;

export const markSolarHintShown = (settings: AppSettings): Promise<boolean> =>
  settings.preferences.set(hintKey, true);
