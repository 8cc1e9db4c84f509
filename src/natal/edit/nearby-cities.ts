import { onDemandFor } from '#base/on-demand.ts';
import type { CityIndex, CityRecord } from '#place/location/city-index.ts';
import { cityZoneId } from '#place/location/city-zone.ts';
import { countryOfZone } from '#place/location/zone-city.ts';

const mostCities = 8;

/**
 * The largest cities that a country has in a time zone. One that has its name from a neighbour's
 * city, as Hanoi has that of Bangkok, counts as any of the country's own.
 */
export function nearbyCities(
  index: CityIndex,
  zoneId: string,
  country = countryOfZone(index, zoneId),
): readonly CityRecord[] {
  const { zones, countryCodes, rowsByPopulation } = index.table;
  const ownZone = onDemandFor((id: string) =>
    countryOfZone(index, id) === country ? cityZoneId(id) : undefined,
  );
  const wanted = ownZone(zoneId);
  const cities: CityRecord[] = [];
  for (const row of rowsByPopulation) {
    if (countryCodes.values[countryCodes.indexes[row]!] !== country) continue;
    const own = ownZone(zones.values[zones.indexes[row]!]!);
    if (!own || !wanted || own === wanted) cities.push(index.cityInRow(row));
    if (cities.length === mostCities) break;
  }
  return cities;
}
