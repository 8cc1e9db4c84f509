/*
 * Tests of the city search, first on six made-up cities whose order can be worked out by hand,
 * then on the tables in the assets folder. The second group reads the packed files once and shares
 * one index among its tests. Names in further scripts are put into that index for a single case
 * and taken out again. The last two tests use the same index to check the nearest city and the
 * table itself.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, describe, expect, test } from 'vitest';
import { CityIndex } from '../location/city-index.ts';
import { parseCityTable, parseMoreNames, readPackedText } from '../location/city-table.ts';
import { scriptsIn } from '../location/name-scripts.ts';
import { greatCircleMetres, nearestCity } from '../location/nearest-city.ts';
import { searchCities } from './city-search.ts';

/**
 * Builds one tab-separated row in the column order that `parseCityTable` reads. Position, zone and
 * country are the same for all rows, so that only names and population can decide the order.
 */
const named = (id: number, people: number, name: string, local = '', zh = '', ja = '') =>
  [id, 0, 0, 'UTC', 'FR', '', people, name, local, zh, '', ja].join('\t');

const found = (index: CityIndex, query: string, tag: string, limit?: number) =>
  searchCities(index, query, tag, limit).map((city) => city.id);

describe('the order of matches', () => {
  const index = new CityIndex(
    parseCityTable(
      [
        named(1, 900, 'Great Ulm'),
        named(2, 800, 'Ulmen', '', '乌尔姆'),
        named(3, 5, 'Ulm'),
        named(4, 7, 'Ulm'),
        named(5, 700, 'Oulu', 'Ulm'),
        named(6, 600, 'Toulon', '', '', 'ulm'),
      ].join('\n'),
      '',
    ),
  );

  // In English, 4 and 3 equal the query in the reader's own names, the larger first; 5 and 6 equal
  // it in other names; 2 only begins with it and 1 only contains it. Japanese moves 6 to the
  // front. French has no group of its own, so the four equal ones go by size alone.
  test.each([
    ['en', [4, 3, 5, 6, 2, 1]],
    ['ja', [6, 5, 4, 3, 2, 1]],
    ['fr', [5, 6, 4, 3, 2, 1]],
  ])('in %s is by the kind of match, then the language, then size', (tag, ids) => {
    expect(found(index, ' ULM ', tag)).toEqual(ids);
  });

  // Two equal English names leave room for one more of the three, which is 5, the larger of the
  // other equal ones.
  test('ends at the limit, and is empty for blanks', () => {
    expect(found(index, 'ulm', 'en', 3)).toEqual([4, 3, 5]);
    expect(found(index, '  ', 'en')).toEqual([]);
  });
});

describe("in the app's own table", () => {
  let index: CityIndex;
  const asset = (name: string) => new URL(`../../../assets/geo/${name}`, import.meta.url);
  beforeAll(async () => {
    const cities = await readPackedText(new Uint8Array(readFileSync(asset('cities.tsv.gz'))));
    index = new CityIndex(parseCityTable(cities, readFileSync(asset('countries.tsv'), 'utf8')));
  });

  test.each([
    ['ko', '수원', 'Suwon'],
    ['ru', 'Казань', 'Kazan'],
    ['ar', 'طنطا', 'Tanta'],
    ['hi', 'जयपुर', 'Jaipur'],
    ['th', 'ลำปาง', 'Lampang'],
    ['de', 'Mailand', 'Milan'],
    ['de', 'Peking', 'Beijing'],
    ['es', 'Nueva York', 'New York City'],
    ['vi', 'Ha Noi', 'Hanoi'],
    ['en', '서울', 'Seoul'],
    ['en', 'Xi’an', "Xi'an"],
    ['en', 'Bombay', 'Mumbai'],
    ['en', 'Kiev', 'Kyiv'],
    ['en', 'New', 'New York City'],
    ['zh', '拉各斯', 'Lagos'],
    ['zh', '埃里温', 'Yerevan'],
    ['zh', '弗里敦', 'Freetown'],
    ['zh-Hant', '貝爾格勒', 'Belgrade'],
    ['ja', 'バグダッド', 'Baghdad'],
    ['ja', 'マカオ', 'Macau'],
  ])('%s: "%s" finds %s first, by what else people call it', async (tag, query, name) => {
    for (const script of scriptsIn(query)) {
      const names = await readPackedText(
        new Uint8Array(readFileSync(asset(`names/${script}.tsv.gz`))),
      );
      // Has to be in place before the search, which looks only through the scripts that
      // `moreNames` already holds.
      index.moreNames.set(script, parseMoreNames(names, index.size));
    }
    expect(searchCities(index, query, tag)[0]?.name).toBe(name);
    // The index is shared, so names left here could help a later case to pass.
    index.moreNames.clear();
  });

  // No further names are loaded here, so these have to be found without them.
  test.each([
    ['en', 'munich', 'Munich'],
    ['en', 'xian', "Xi'an"],
    ['fr', 'aix en provence', 'Aix-en-Provence'],
    ['en', '慕尼黑', 'Munich'],
    ['en', 'ミュンヘン', 'Munich'],
    ['en', 'cologne', 'Cologne'],
    ['de', 'München', 'Munich'],
    ['zh', '臺北', 'Taipei'],
    ['it', 'monaco di', 'Munich'],
    ['th', 'กรุง', 'Bangkok'],
  ])('%s: "%s" finds %s first', (tag, query, name) => {
    expect(searchCities(index, query, tag)[0]?.name).toBe(name);
  });

  // Compares the search with a plain pass over all rows. The points include one beside the 180th
  // meridian and one near the pole, where differences in longitude mislead.
  test('the nearest city is the one that all distances say', () => {
    const { latitudes, longitudes } = index.table;
    for (const [latitude, longitude] of [
      [48.1, 11.6],
      [-17.5, -179.9],
      [89, 20],
      [-60, 100],
    ]) {
      const all = Array.from(latitudes, (other, row) =>
        greatCircleMetres(latitude!, longitude!, other, longitudes[row]!),
      );
      const { distanceMetres } = nearestCity(index, latitude!, longitude!);
      expect(distanceMetres).toBe(all.reduce((least, metres) => Math.min(least, metres)));
    }
  });

  test('every city has a country with a name, and a place on Earth', () => {
    const rows = Array.from({ length: index.size }, (_, row) => index.cityInRow(row));
    const broken = rows.filter(
      (city) =>
        !city.country?.name ||
        !city.name ||
        !city.zone ||
        Math.abs(city.latitude) > 90 ||
        Math.abs(city.longitude) > 180,
    );
    // Comparing with an empty list, not a count, shows the faulty cities when the test fails.
    expect(broken).toEqual([]);
  });
});
