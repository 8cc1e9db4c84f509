/*
 * Finds out where the user is and where a birth took place, from what is already stored or known.
 * Both searches go through their sources from the surest to the vaguest and end with the city that
 * the device's zone and languages suggest. They need a loaded city index and answer at once, with
 * undefined when no source leads anywhere.
 */
import type { Text } from '#l10n/text.ts';
import { cityDisplayName } from '#natal/birth-summary.ts';
import type { CityIndex, CityRecord } from '#place/location/city-index.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { solarCityId, solarObserverMode } from '#place/location/solar-observer.ts';
import { likelyCityOfDevice, representativeCityOfZone } from '#place/location/zone-city.ts';
import { numberIn, setOrRestore } from '#platform/preferences.ts';
import type { BirthWallpaperItem } from '#services/wallpaper-args.ts';
import { placePreferences } from '#store/records/place-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { WallpaperPlace } from '../wallpaper/wallpaper-request.ts';

/** Somewhere on Earth, to be named in the language on screen. */
export interface KnownPlace {
  readonly latitude: number;
  readonly longitude: number;
  readonly city: CityRecord | undefined;
}

/**
 * The offset is the caller's to give, since a known place doesn't carry one. Without a city the
 * name is empty, but the coordinates still hold.
 */
export const wallpaperPlaceOf = (
  text: Text,
  { latitude, longitude, city }: KnownPlace,
  offsetMinutes: number,
): WallpaperPlace => ({
  name: city ? cityDisplayName(text, city) : '',
  latitude,
  longitude,
  offsetMinutes,
});

export const placeOfCity = (city: CityRecord): KnownPlace => {
  const { latitude, longitude } = city;
  return { latitude, longitude, city };
};

const likelyCity = (index: CityIndex, { platform }: LocationService): CityRecord | undefined =>
  likelyCityOfDevice(index, platform.zone.id, platform.locale.languageTags());

/** Where the user is, as far as that is known without asking. */
export function observerPlaceIn(
  index: CityIndex,
  service: LocationService,
): KnownPlace | undefined {
  const { settings, fix } = service;
  const isChosen = solarObserverMode(settings) === 'city';
  // The stored id is looked at only in the mode "city". If the index doesn't have it, the search
  // goes on as if nothing had been chosen.
  const chosen = isChosen ? index.cityById(solarCityId(settings)) : undefined;
  if (chosen) return placeOfCity(chosen);
  // The last position is kept in hundredths of a degree, so 4870 is 48.7. Its own coordinates are
  // used and not those of its city, which merely lends the name and may be missing from the index.
  if (fix)
    return {
      latitude: fix.latE2 / 100,
      longitude: fix.lonE2 / 100,
      city: index.cityById(fix.cityId),
    };
  const likely = likelyCity(index, service);
  return likely && placeOfCity(likely);
}

/**
 * Scoped to the user wherever it is used; reading and storing have to build the full key in the
 * same way to meet.
 */
const birthCityKey = placePreferences.wallpaperBirthCityId.key;

/** False when it could not be stored, and is as it was. */
export const storeWallpaperBirthCity = (settings: AppSettings, cityId: number): Promise<boolean> =>
  setOrRestore(settings.preferences, settings.userScopedKey(birthCityKey), cityId);

export interface WallpaperBirthCity {
  readonly city: CityRecord;
  /** Only the time zone told of it. */
  readonly isGuessed: boolean;
}

/** The city chosen for wallpapers, else that of the birth, else the largest of its time zone. */
export function wallpaperBirthCity(
  index: CityIndex,
  { timezone, cityId }: BirthWallpaperItem,
  service: LocationService,
): WallpaperBirthCity | undefined {
  const { settings, platform } = service;
  const chosenId = numberIn(settings.preferences, settings.userScopedKey(birthCityKey));
  // An id that the index doesn't know counts as none, so a stale choice gives way to the birth's
  // city, and that in turn to the zone.
  const known = index.cityById(chosenId) ?? index.cityById(cityId);
  if (known) return { city: known, isGuessed: false };
  // The device's zone goes along for births that have none. If that finds no city either, the
  // likely one of the device is taken, and it counts as guessed too.
  const city =
    representativeCityOfZone(index, timezone, platform.zone.id) ?? likelyCity(index, service);
  return city && { city, isGuessed: true };
}
