import { localeParts } from '#l10n/locale-tag.ts';
import type { CityIndex, CityRecord } from './city-index.ts';
import { cityZoneId } from './city-zone.ts';

/** The largest city that passes; of equal ones the first in the file. */
function largestCity(index: CityIndex, passes: (row: number) => boolean): CityRecord | undefined {
  const row = index.table.rowsByPopulation.find(passes);
  return row === undefined ? undefined : index.cityInRow(row);
}

function isInRegion({ table }: CityIndex, region = ''): (row: number) => boolean {
  const { indexes, values } = table.countryCodes;
  const country = region.toUpperCase();
  return (row) => values[indexes[row]!] === country;
}

const isInZone =
  ({ table: { zones } }: CityIndex, zone: string) =>
  (row: number): boolean =>
    zones.values[zones.indexes[row]!] === zone;

function largestCityInZone(
  index: CityIndex,
  zone: string,
  region: string | undefined,
): CityRecord | undefined {
  const isThere = isInRegion(index, region);
  const keepsZone = isInZone(index, zone);
  return largestCity(index, (row) => isThere(row) && keepsZone(row));
}

/** The largest city that keeps the zone: in the region if it has one there, else anywhere. */
const cityForZoneAndRegion = (
  index: CityIndex,
  zone: string,
  region: string | undefined,
): CityRecord | undefined =>
  largestCityInZone(index, zone, region) ?? largestCity(index, isInZone(index, zone));

/**
 * The largest city that keeps a zone, whichever of its names the zone is given. An empty zone is
 * that of the device.
 */
export function representativeCityOfZone(
  index: CityIndex,
  zoneId: string,
  deviceZoneId: string,
): CityRecord | undefined {
  const zone = cityZoneId(zoneId || deviceZoneId);
  if (zone === '') return undefined;
  const { zones } = index.table;
  const isSame = zones.values.map((id) => cityZoneId(id) === zone);
  return largestCity(index, (row) => isSame[zones.indexes[row]!]!);
}

/** The country that the device's first language is set to. */
export const deviceRegionCode = (languageTags: readonly string[]): string | undefined =>
  localeParts(languageTags[0] ?? '').region;

/** Where a device probably is that tells its zone and language, but not its place. */
export function cityForDeviceTimeZone(
  index: CityIndex,
  deviceZoneId: string,
  languageTags: readonly string[],
): CityRecord | undefined {
  const zone = cityZoneId(deviceZoneId);
  if (zone === '') return undefined;
  return (
    cityForZoneAndRegion(index, zone, deviceRegionCode(languageTags)) ??
    representativeCityOfZone(index, zone, deviceZoneId)
  );
}

/** Where the largest city of a zone lies elsewhere, or none of its cities is in the list. */
const countriesByZone: Readonly<Record<string, string>> = {
  'Asia/Bangkok': 'TH',
  'America/Adak': 'US',
  'America/Indiana/Knox': 'US',
  'America/Indiana/Marengo': 'US',
  'America/Indiana/Petersburg': 'US',
  'America/Indiana/Vevay': 'US',
  'America/Indiana/Winamac': 'US',
  'America/Metlakatla': 'US',
  'America/Nome': 'US',
  'America/North_Dakota/Beulah': 'US',
  'America/North_Dakota/Center': 'US',
  'America/Yakutat': 'US',
};

/**
 * The country whose clocks a device goes by. Its language tells less: browsers everywhere are set to
 * that of the United States.
 */
export const countryOfDeviceZone = (
  index: CityIndex,
  deviceZoneId: string,
  languageTags: readonly string[],
): string | undefined =>
  countriesByZone[cityZoneId(deviceZoneId)] ??
  cityForDeviceTimeZone(index, deviceZoneId, languageTags)?.countryCode;

/** The country whose city has given a zone its name. */
export const countryOfZone = (index: CityIndex, zoneId: string): string | undefined =>
  countriesByZone[cityZoneId(zoneId)] ??
  representativeCityOfZone(index, zoneId, zoneId)?.countryCode;

/** The largest city that keeps a zone in a country, if its name is that of a neighbour's city. */
export function ownCityOfZone(
  index: CityIndex,
  zoneId: string,
  country: string,
): CityRecord | undefined {
  if (countryOfZone(index, zoneId) === country) return undefined;
  return largestCityInZone(index, cityZoneId(zoneId), country);
}

/** The same for pictures: where a browser hides its zone, that of the language has to do. */
export function likelyCityOfDevice(
  index: CityIndex,
  deviceZoneId: string,
  languageTags: readonly string[],
): CityRecord | undefined {
  return (
    cityForDeviceTimeZone(index, deviceZoneId, languageTags) ??
    largestCity(index, isInRegion(index, deviceRegionCode(languageTags)))
  );
}
