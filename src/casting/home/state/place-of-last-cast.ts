import {
  noPlace,
  type PlaceField,
  setPlaceCity,
  setPlaceManual,
} from '#place/picker/place-field.ts';
import { numberIn } from '#platform/preferences.ts';
import { placePreferences } from '#store/records/place-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { HomeServices } from './home-core.ts';

const cityKey = placePreferences.castCityId.key;

/** A card keeps its city, but not whether somebody had chosen it. */
export async function noteChosenCity(
  settings: AppSettings,
  cityId: number | undefined,
): Promise<void> {
  const { preferences } = settings;
  const key = settings.userScopedKey(cityKey);
  if (cityId !== undefined) await preferences.set(key, cityId);
  else if (numberIn(preferences, key) !== undefined) await preferences.remove(key);
}

/** As it was chosen or typed. Where the phone was then, it may be no longer. */
export function placeOfLastCast({ settings, readings }: HomeServices): PlaceField {
  const { place = '', placeId } = readings.current.newestOwnSigns(1)[0]?.input ?? {};
  if (place === '') return noPlace;
  if (placeId === undefined) return setPlaceManual(place);
  const chosenId = numberIn(settings.preferences, settings.userScopedKey(cityKey));
  return placeId === chosenId ? setPlaceCity(placeId, place) : noPlace;
}
