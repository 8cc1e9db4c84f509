import { beforeEach, expect, test, vi } from 'vitest';
import type { Text } from '#l10n/text.ts';
import type { Placemark } from '#platform/location.ts';
import { CityIndex } from '../location/city-index.ts';
import { parseCityTable } from '../location/city-table.ts';
import { LocationService } from '../location/location-service.ts';
import { memorySettings, StandInLocation, standInPlatform } from '../stand-ins.ts';
import { geocoderLocale, locateAndName, placeNameFromPlacemark } from './locate-and-name.ts';

const cities = [
  '3169070\t41.89\t12.51\tEurope/Rome\tIT\t\t2318895\tRome\tRoma\t罗马\t\tローマ',
  '1609350\t13.75\t100.50\tAsia/Bangkok\tTH\t\t5104476\tBangkok\t\t曼谷\t\t',
].join('\n');

/**
 * Ignores the key and puts "Near" before any name, which is enough to see whether the wording was
 * applied.
 */
const text = Object.assign(
  (_: string, { placeName }: { placeName: string }) => `Near ${placeName}`,
  {
    localeName: 'en',
  },
) as unknown as Text;

let device: StandInLocation;
let service: LocationService;
const placemarks = vi.fn<() => Promise<Placemark[]>>();
let hasGeocoder = false;

beforeEach(() => {
  device = new StandInLocation();
  device.place = { latitude: 41.89, longitude: 12.51 };
  hasGeocoder = false;
  placemarks.mockReset();
  // `hasGeocoder` is read at each call, so a test can still switch it on after the service is
  // built.
  const geocoder = { isPresent: async () => hasGeocoder, placemarks };
  service = new LocationService(
    memorySettings(),
    { ...standInPlatform(device), geocoder },
    async () => new CityIndex(parseCityTable(cities, '')),
  );
});

const locate = (languageTag: string) => locateAndName(service, { languageTag, text });
/**
 * Compares label and kind only, where the city's id and `near` don't matter.
 */
const labelled = (label: string) => ({ result: expect.objectContaining({ label, kind: 'auto' }) });

test('without a geocoder the nearest city names the place, and from 20 km on it is near', async () => {
  expect(await locate('en')).toEqual({
    result: { label: 'Rome', value: 3169070, kind: 'auto', near: false },
  });
  expect(await locate('it')).toEqual(labelled('Roma'));
  expect(await locate('zh')).toEqual(labelled('罗马'));
  // 0.31 degrees further north is about 34 km, beyond the 20 km within which the city's own name
  // is used.
  device.place = { latitude: 42.2, longitude: 12.51 };
  expect(await locate('en')).toEqual({
    result: { label: 'Near Rome', value: 3169070, kind: 'auto', near: true },
  });
  expect(await locate('it')).toEqual(labelled('Near Roma'));
});

test("a geocoder's name is asked for once at a place, and given its Thai or Italian form", async () => {
  hasGeocoder = true;
  placemarks.mockResolvedValue([{ locality: ' Rome ' }]);
  expect(await locate('it')).toEqual(labelled('Roma'));
  expect(await locate('it')).toEqual(labelled('Roma'));
  // The second call has the same position and language, so the remembered name answers it.
  expect(placemarks).toHaveBeenCalledOnce();
  device.place = { latitude: 13.75, longitude: 100.5 };
  placemarks.mockResolvedValue([{ locality: 'Bangkok' }]);
  expect(await locate('th')).toEqual(labelled('กรุงเทพฯ'));
  // The remembered name is for Thai, so English asks again; the refusal then leads to the nearest
  // city's name.
  placemarks.mockRejectedValue(new Error('offline'));
  expect(await locate('en')).toEqual(labelled('Bangkok'));
});

test('tells why there is no place', async () => {
  device.reply = 'deniedForever';
  expect(await locate('en')).toEqual({ failure: 'notAuthorized' });
  // Permission is given from here on, so that what fails next is the position and not the status.
  device.answer = 'granted';
  device.place = undefined;
  expect(await locate('en')).toEqual({ failure: 'noFix' });
  device.isOn = false;
  expect(await locate('en')).toEqual({ failure: 'serviceDisabled' });
});

// 東京都 loses its last character and becomes the prefix. 北京市 ends in neither 都 nor 府 and stays
// whole, and as the locality already begins with it, nothing is added.
test.each([
  ['渋谷区', '東京都', '東京 · 渋谷区'],
  ['渋谷区', '', '渋谷区'],
  ['北京市朝阳区', '北京市', '北京市朝阳区'],
  ['', '東京都', undefined],
])('%s in %s is called %s', (locality, administrativeArea, name) => {
  expect(placeNameFromPlacemark({ locality, administrativeArea })).toBe(name);
});

// Tags are matched by their beginning, so zh-Hant counts as zh; es, it and vi aren't in the list
// and fall back to English.
test('a geocoder answers in the language of the user, or in English', () => {
  expect(['zh-Hant', 'ja', 'es', 'it', 'vi'].map(geocoderLocale)).toEqual([
    'zh',
    'ja',
    'en',
    'en',
    'en',
  ]);
});
