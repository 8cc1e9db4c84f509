import type { CityIndex, CityRecord } from '#place/location/city-index.ts';
import { cityZoneId } from '#place/location/city-zone.ts';

const mostCities = 8;

/** The largest cities of a time zone. */
export function nearbyCities(index: CityIndex, zoneId: string): readonly CityRecord[] {
  const { zones, rowsByPopulation } = index.table;
  const wanted = cityZoneId(zoneId);
  const isInZone = zones.values.map((zone) => cityZoneId(zone) === wanted);
  const cities: CityRecord[] = [];
  for (const row of rowsByPopulation) {
    if (isInZone[zones.indexes[row]!]) cities.push(index.cityInRow(row));
    if (cities.length === mostCities) break;
  }
  return cities;
}
