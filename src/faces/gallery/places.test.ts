/*
 * Checks in which order the sources of a place are asked, for the user's sky and for a birth. A
 * small index of four cities is parsed from a table as the real one is, and the location service
 * is cut down to the fields that the searches read. Since preferences are kept in memory for each
 * service, a test can add one after another and watch the result change.
 */
import { expect, test } from 'vitest';
import { CityIndex } from '#place/location/city-index.ts';
import { parseCityTable } from '#place/location/city-table.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { observerPlaceIn, storeWallpaperBirthCity, wallpaperBirthCity } from './places.ts';

/**
 * The id also serves as latitude and longitude, so a result's coordinates tell which city they
 * came from.
 */
const cityLine = (id: number, zone: string, country: string) =>
  [id, id, id, zone, country, '', 1000, `City ${id}`, '', '', '', ''].join('\t');

const [berlin, paris, osaka, leipzig] = [1, 2, 3, 4];

const index = new CityIndex(
  parseCityTable(
    [
      'id\tlat\tlon',
      cityLine(berlin!, 'Europe/Berlin', 'DE'),
      cityLine(paris!, 'Europe/Paris', 'FR'),
      cityLine(osaka!, 'Asia/Tokyo', 'JP'),
      cityLine(leipzig!, 'Europe/Berlin', 'DE'),
    ].join('\n'),
    '# code\tname\n',
  ),
);

/**
 * Without `fixCityId` there is no last place at all. The region is France throughout, and
 * user-scoped keys get the prefix that the tests write out.
 */
function serviceIn(zoneId: string, fixCityId?: number) {
  const preferences = memoryPreferences();
  const settings = { preferences, userScopedKey: (key: string) => `me:${key}` } as AppSettings;
  const service = {
    settings,
    fix: fixCityId && { latE2: 4870, lonE2: 930, cityId: fixCityId },
    platform: { zone: { id: zoneId }, locale: { languageTags: () => ['fr-FR'] } },
  } as unknown as LocationService;
  return { service, settings, preferences };
}

test('the sky is that of the chosen city, else of the last place, the zone or the region', async () => {
  const { service, preferences } = serviceIn('Asia/Tokyo', leipzig);
  // Paris is stored but not yet in force, as the mode isn't "city". The last place wins with its
  // own latitude, 48.7, and not the 4 of Leipzig, its city.
  await preferences.set('me:tessavel_solar_city_id', paris!);
  expect(observerPlaceIn(index, service)).toMatchObject({ latitude: 48.7, city: { id: leipzig } });
  await preferences.set('me:tessavel_solar_observer_mode', 'city');
  expect(observerPlaceIn(index, service)).toMatchObject({ latitude: 2, city: { id: paris } });
  // With neither a choice nor a last place, the zone leads to Osaka. UTC, in the next line,
  // belongs to no city here, so the region FR decides for Paris.
  expect(observerPlaceIn(index, serviceIn('Asia/Tokyo').service)?.city?.id).toBe(osaka);
  expect(observerPlaceIn(index, serviceIn('UTC').service)?.city?.id).toBe(paris);
});

test('a birth was in the city chosen for wallpapers, else in its own, else somewhere in its zone', async () => {
  const { service, settings } = serviceIn('Asia/Tokyo');
  const birth = { year: 1990, month: 5, day: 12, timezone: 'Europe/Berlin' };
  // Leaving the zone out means Berlin's, whereas an empty text really is a birth without a zone.
  const cityOf = (cityId?: number, timezone = birth.timezone) => {
    const { city, isGuessed } = wallpaperBirthCity(index, { ...birth, cityId, timezone }, service)!;
    return [city.id, isGuessed];
  };
  expect(cityOf()).toEqual([berlin, true]);
  // The device's own zone steps in, which is Tokyo's.
  expect(cityOf(undefined, '')).toEqual([osaka, true]);
  expect(cityOf(leipzig)).toEqual([leipzig, false]);
  // From here on the stored choice beats even the birth's own city.
  await storeWallpaperBirthCity(settings, paris!);
  expect(cityOf(leipzig)).toEqual([paris, false]);
});
