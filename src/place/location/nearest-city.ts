/*
 * Finds the city nearest to a place by going through all rows of the table, with cheap tests on
 * latitude and longitude before the costly great-circle distance. A second pass can trade that
 * city for a far larger one close by. Latitudes and longitudes are in degrees, distances in
 * metres.
 */
import { clamp } from '#base/numbers.ts';
import { radiansPerDegree, signedAngleDiff } from '#calendar/angles.ts';
import type { CityIndex, CityRecord } from './city-index.ts';

export interface NearestCityResult {
  readonly city: CityRecord;
  readonly distanceMetres: number;
}

const earthDiameterMetres = 2 * 6_371_008.8;
/** A little less than there are, so that no city is passed over by rounding. */
const metresPerLatitudeDegree = 111_000;

const radians = (degrees: number): number => degrees * radiansPerDegree;

export function greatCircleMetres(
  latitude1: number,
  longitude1: number,
  latitude2: number,
  longitude2: number,
): number {
  const eastward = radians(signedAngleDiff(longitude2, longitude1));
  const [north1, north2] = [radians(latitude1), radians(latitude2)];
  const haversine =
    Math.sin((north2 - north1) / 2) ** 2 +
    Math.cos(north1) * Math.cos(north2) * Math.sin(eastward / 2) ** 2;
  // Rounding can push the value a little over 1 for places on opposite sides of the Earth, and the
  // arcsine would then be NaN.
  return earthDiameterMetres * Math.asin(Math.sqrt(clamp(haversine, 0, 1)));
}

/** How far east or west of a place anything within the distance can lie at most. */
function widestDegrees(latitude: number, metres: number): number {
  const angle = (2 * metres) / earthDiameterMetres;
  // A circle that reaches a pole crosses every meridian, so longitude rules nothing out.
  if (angle >= Math.PI / 2 - Math.abs(radians(latitude))) return 180;
  // Meridians draw together towards the poles: 111 km are about 1 degree at the equator but 2 at
  // latitude 60. The factor leaves a margin for rounding.
  return (Math.asin(Math.sin(angle) / Math.cos(radians(latitude))) / radiansPerDegree) * 1.001;
}

function nearestRow(index: CityIndex, latitude: number, longitude: number) {
  const { latitudes, longitudes } = index.table;
  if (index.size === 0) throw new Error('CityIndex is empty');
  let row = 0;
  let metres = greatCircleMetres(latitude, longitude, latitudes[0]!, longitudes[0]!);
  let widest = widestDegrees(latitude, metres);
  for (let other = 1; other < latitudes.length; other++) {
    // Their latitude or longitude alone rules most cities out.
    if (metres < Math.abs(latitude - latitudes[other]!) * metresPerLatitudeDegree) continue;
    // Longitudes 179 and -179 are 358 apart by subtraction but only 2 across the date line, hence
    // the smaller of the two ways round.
    const eastward = Math.abs(longitude - longitudes[other]!);
    if (Math.min(eastward, 360 - eastward) > widest) continue;
    const distance = greatCircleMetres(latitude, longitude, latitudes[other]!, longitudes[other]!);
    // Of cities equally far away, the first in the table stays. Each nearer one narrows both
    // limits for the rest.
    if (distance < metres) {
      row = other;
      metres = distance;
      widest = widestDegrees(latitude, metres);
    }
  }
  return { row, metres };
}

export function nearestCity(
  index: CityIndex,
  latitude: number,
  longitude: number,
): NearestCityResult {
  const { row, metres } = nearestRow(index, latitude, longitude);
  return { city: index.cityInRow(row), distanceMetres: metres };
}

const snapMetres = 15_000;
const snapPopulationRatio = 10;

/** The nearest city; in a village at the edge of a city ten times its size, that city. */
export function nearestCityPreferringPopulous(
  index: CityIndex,
  latitude: number,
  longitude: number,
): NearestCityResult {
  const { latitudes, longitudes, populations } = index.table;
  let { row, metres } = nearestRow(index, latitude, longitude);
  // Stays tied to the nearest city while the largest changes. Beside a village of 2,000, a town of
  // 15,000 is passed over; of cities with 30,000 and 500,000 people the larger wins, even if it is
  // farther off.
  const enough = populations[row]! * snapPopulationRatio;
  let largest = populations[row]!;
  for (let other = 0; other < populations.length; other++) {
    if (populations[other]! < enough || populations[other]! <= largest) continue;
    if (Math.abs(latitude - latitudes[other]!) * metresPerLatitudeDegree > snapMetres) continue;
    const distance = greatCircleMetres(latitude, longitude, latitudes[other]!, longitudes[other]!);
    // Measured from the place itself, not from the village.
    if (distance > snapMetres) continue;
    row = other;
    metres = distance;
    largest = populations[other]!;
  }
  return { city: index.cityInRow(row), distanceMetres: metres };
}
