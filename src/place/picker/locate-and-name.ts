/*
 * Finds the device and turns its position into a labelled pick, or into a reason why there is
 * none. Permission comes first, then the position, then the name. A geocoder's locality is
 * preferred and remembered on the service; without one, the nearest city in the index gives the
 * name. Trouble with the geocoder only leads to that second way, while other errors end as
 * `noFix`.
 */
import { withinMs } from '#base/time-limit.ts';
import { isThaiLocaleTag, italianPlaceName, localizedCityName } from '#l10n/names/places.ts';
import type { Text } from '#l10n/text.ts';
import type { Geocoder, Placemark } from '#platform/location.ts';
import type { LocationFix } from '../location/location-fix.ts';
import { canAskForLocation } from '../location/location-permission.ts';
import type { LocationService } from '../location/location-service.ts';
import type { PlacePickResult } from './place-field.ts';

/** Why the device wasn't found. */
export type LocateFailure = 'noFix' | 'notAuthorized' | 'serviceDisabled';

/**
 * The optional `failure` in the second form lets a check against undefined narrow the type to the
 * one with a result.
 */
export type LocateOutcome =
  | { readonly failure: LocateFailure }
  | { readonly failure?: undefined; readonly result: PlacePickResult };

export interface PlaceNaming {
  /** The tag by which places are named, from `placeNameLanguageCode`. */
  readonly languageTag: string;
  /** For the words around the name. */
  readonly text: Text;
}

interface NamedFix {
  readonly near: boolean;
  readonly name: string;
}

const geocoderLimitMs = 3000;
const ownTownKm = 20;

/**
 * Compared with the beginning of the tag in lower case, so regional tags match too.
 */
const geocoderLanguages = ['fr', 'ko', 'ar', 'hi', 'id', 'tr', 'nl', 'ja', 'ru', 'zh'];

/** The language in which a geocoder is asked; Thai and Italian names come from tables of our own. */
export const geocoderLocale = (languageTag: string): string =>
  geocoderLanguages.find((code) => languageTag.toLowerCase().startsWith(code)) ?? 'en';

/** 渋谷区 is told apart from the wards of other cities: 東京 · 渋谷区. */
export function placeNameFromPlacemark(placemark: Placemark): string | undefined {
  const locality = placemark.locality?.trim() ?? '';
  const area = placemark.administrativeArea?.trim() ?? '';
  if (locality === '') return undefined;
  const prefix = area.replace(/[都府]$/, '');
  // The area is put in front only if the locality is a ward, the area isn't empty and the name
  // doesn't begin with it already. 東京都 gives 東京, so 渋谷区 gets the prefix; 北京市朝阳区 in 北京市 doesn't.
  const isBareWard = locality.endsWith('区') && prefix !== '' && !locality.startsWith(prefix);
  return isBareWard ? `${prefix} · ${locality}` : locality;
}

async function reverseGeocode(
  geocoder: Geocoder,
  languageTag: string,
  fix: LocationFix,
): Promise<string | undefined> {
  try {
    if (!(await geocoder.isPresent())) return undefined;
    const locale = geocoderLocale(languageTag);
    // The fix holds hundredths of a degree as its units: 4189 is asked for as 41.89.
    const asked = geocoder.placemarks(fix.latE2 / 100, fix.lonE2 / 100, locale);
    // No list within the limit counts as an empty one, so `first` is undefined and the caller goes
    // on without a locality.
    const [first] = (await withinMs(asked, geocoderLimitMs)) ?? [];
    return first && placeNameFromPlacemark(first);
  } catch {
    // Any error of the geocoder is taken as no name, since the nearest city can still give one.
    return undefined;
  }
}

async function geocodedName(
  service: LocationService,
  fix: LocationFix,
  languageTag: string,
): Promise<string | undefined> {
  const { latE2, lonE2 } = fix;
  const known = service.knownPlaceName;
  // Position and language must both match, as the same place has another name in another language.
  // The position is compared exactly, in hundredths of a degree.
  if (known?.latE2 === latE2 && known.lonE2 === lonE2 && known.languageTag === languageTag) {
    return known.name;
  }
  const name = await reverseGeocode(service.platform.geocoder, languageTag, fix);
  // Only a name that was found is kept, so after a failure the geocoder is asked again next time.
  if (name !== undefined) service.knownPlaceName = { latE2, lonE2, languageTag, name };
  return name;
}

/** By the name of the nearest city, as "near" it from 20 km on. */
export function nameByCity(
  text: Text,
  cityName: string,
  { distanceKm = 0 }: LocationFix,
): NamedFix {
  // A missing distance counts as 0, which gives the plain name of the city.
  const near = distanceKm > ownTownKm;
  return { near, name: near ? text('nearPlace', { placeName: cityName }) : cityName };
}

/** A place's name for its people, else by the nearest city. */
async function nameForFix(
  service: LocationService,
  fix: LocationFix,
  { languageTag, text }: PlaceNaming,
): Promise<NamedFix | undefined> {
  const city = (await service.cityIndexOrNothing())?.cityById(fix.cityId);
  const cityName = city && localizedCityName(city, languageTag);
  const locality = await geocodedName(service, fix, languageTag);
  if (locality !== undefined) {
    // A locality is the place's own name, so it is never "near", however far the nearest city is.
    if (languageTag === 'it') return { near: false, name: italianPlaceName(locality) };
    // The Thai name belongs to the nearest city and may replace the locality only where both are
    // the same place. The match also proves that `city` exists, so `cityName` is set.
    const isThaiCity = isThaiLocaleTag(languageTag) && locality === city?.name;
    return { near: false, name: isThaiCity ? cityName! : locality };
  }
  return cityName === undefined ? undefined : nameByCity(text, cityName, fix);
}

/** Finds the device and names the place, asking for permission where it may. Never fails. */
export async function locateAndName(
  service: LocationService,
  naming: PlaceNaming,
  limitMs = 5000,
): Promise<LocateOutcome> {
  try {
    // Where asking is no longer possible the status is read anew, as it may have changed since it
    // was last known.
    const status = await (canAskForLocation(service.permissionStatus)
      ? service.requestLocationPermission()
      : service.refreshPermissionStatus());
    if (status === 'serviceDisabled') return { failure: 'serviceDisabled' };
    if (status !== 'authorized') return { failure: 'notAuthorized' };
    const fix = await service.readDevicePosition(limitMs);
    if (!fix) {
      // Location may have been switched off while the position was being read, so the status is
      // looked at again before the failure is named.
      const isOff = service.permissionStatus === 'serviceDisabled';
      return { failure: isOff ? 'serviceDisabled' : 'noFix' };
    }
    const named = await nameForFix(service, fix, naming);
    if (!named) return { failure: 'noFix' };
    const { name: label, near } = named;
    // The value is the id of the nearest city even where the label came from the geocoder.
    return { result: { label, value: fix.cityId, kind: 'auto', near } };
  } catch {
    return { failure: 'noFix' };
  }
}

/**
 * For callers that need the place but not the reason why there is none.
 */
export async function locateAndNameResult(
  ...args: Parameters<typeof locateAndName>
): Promise<PlacePickResult | undefined> {
  const outcome = await locateAndName(...args);
  return outcome.failure === undefined ? outcome.result : undefined;
}
