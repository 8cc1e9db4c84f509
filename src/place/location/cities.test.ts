/*
 * Follows city data from packed text through the parser into an index, then asks that index for
 * cities by place, by time zone and by language. Most tests write a few towns as table lines and
 * send them through the real parser, so a change to the column order shows up here too. The tests
 * of device zones also use the ready-made `zoneCities`, and one of them compares it with the full
 * table in the assets.
 */
import { readFile } from 'node:fs/promises';
import { gzipSync } from 'node:zlib';
import { describe, expect, test } from 'vitest';
import { CityIndex } from './city-index.ts';
import { parseCityTable, readPackedText } from './city-table.ts';
import { foldCityName } from './fold-city-name.ts';
import { nearestCity, nearestCityPreferringPopulous } from './nearest-city.ts';
import { zoneCities } from './zone-cities.ts';
import {
  cityForDeviceTimeZone,
  countryOfDeviceZone,
  likelyCityOfDevice,
  representativeCityOfZone,
} from './zone-city.ts';

/**
 * The first line is skipped for its "#". France has no Chinese name, which the parser turns into
 * an empty text.
 */
const countries = '# code\tname\nIN\tIndia\t印度\nFR\tFrance\n';

/**
 * The heading is skipped because it starts with "id" and a tab. Without any lines this gives an
 * empty index.
 */
const indexOf = (...lines: string[]): CityIndex =>
  new CityIndex(parseCityTable(['id\tlat\tlon', ...lines].join('\n'), countries));

/** id, latitude, longitude, population and optionally zone and country of a town named by its id. */
const town = (id: number, lat: number, lon: number, people: number, zone = 'UTC', country = 'FR') =>
  [id, lat, lon, zone, country, '', people, `Town ${id}`, '', '', '', ''].join('\t');

describe('reading the table', () => {
  test('takes the lines that have an id and twelve fields', () => {
    // Row 8 has eleven fields, one too few, and "x9" is no whole number, so both are dropped.
    // Three rows stay: 7, 10 and the second 7.
    const index = indexOf(
      town(7, 1, 2, 300, 'Asia/Kolkata', 'IN'),
      '8\t1\t2\ttoo\tshort\t\t1\tname\t\t\t',
      town(9, 1, 2, 300).replace('9', 'x9'),
      `${town(10, 1, 2, 300)}\t傳統\t香港`,
      town(7, 3, 4, 5).replace('Town 7', 'Later'),
    );
    expect(index.size).toBe(3);
    expect(index.cityInRow(0)).toMatchObject({
      id: 7,
      latitude: 1,
      longitude: 2,
      zone: 'Asia/Kolkata',
      country: { name: 'India', nameZh: '印度', nameJa: '' },
      population: 300,
      nameZhHant: '',
    });
    expect(index.cityById(10)).toMatchObject({ nameZhHant: '傳統', nameZhHk: '香港' });
    // Both rows with id 7 are kept, but a search by id ends at the later one.
    expect(index.cityById(7)?.name).toBe('Later');
    expect(index.cityById(8)).toBeUndefined();
  });

  test('unpacks what is packed, and refuses what is no text', async () => {
    expect(await readPackedText(new Uint8Array(gzipSync('Zürich')))).toBe('Zürich');
    expect(await readPackedText(new TextEncoder().encode('Zürich'))).toBe('Zürich');
    // 0xfc can't occur in UTF-8, and the decoder is set to throw rather than put in a replacement
    // character.
    await expect(readPackedText(new Uint8Array([0x5a, 0xfc]))).rejects.toThrow();
  });
});

test.each([
  [' Ålesund ', 'alesund'],
  ['São Paulo', 'sao paulo'],
  ['Straße', 'strasse'],
  ['İzmir', 'izmir'],
  ['廣州', '广州'],
])('%s is searched as %s', (name, folded) => expect(foldCityName(name)).toBe(folded));

describe('the nearest city', () => {
  // From 179.9 to -179 is 1.1 degrees across the date line, about 122.3 km, while town 1 is 9.9
  // degrees away. Towns 2 and 3 share one place; the earlier row wins although the other has more
  // people.
  test('is found across the date line, and the earlier of two at one distance', () => {
    const index = indexOf(town(1, 0, 170, 1), town(2, 0, -179, 1), town(3, 0, -179, 9));
    const { city, distanceMetres } = nearestCity(index, 0, 179.9);
    expect(city.id).toBe(2);
    expect(distanceMetres / 1000).toBeCloseTo(122.3, 0);
    expect(() => nearestCity(indexOf(), 0, 0)).toThrow('CityIndex is empty');
  });

  // 0.12 degrees of latitude are about 13.3 km, and 200,000 is more than ten times 15,000. In the
  // second index each rival fails one condition: 0.15 degrees are about 16.7 km, and 140,000 is
  // less than 150,000.
  test('gives way to one ten times its size within 15 km', () => {
    const near = nearestCityPreferringPopulous(
      indexOf(town(1, 0, 0, 15_000), town(2, 0.12, 0, 200_000)),
      0,
      0,
    );
    expect(near.city.id).toBe(2);
    expect(near.distanceMetres / 1000).toBeCloseTo(13.3, 1);
    const others = [town(2, 0.15, 0, 200_000), town(3, 0.12, 0, 140_000)];
    const far = nearestCityPreferringPopulous(indexOf(town(1, 0, 0, 15_000), ...others), 0, 0);
    expect(far.city.id).toBe(1);
  });
});

test('a device that tells only its zone and language is in the largest city of both', () => {
  const index = indexOf(
    town(1, 0, 0, 9000, 'Asia/Kolkata'),
    town(2, 0, 0, 500, 'Asia/Kolkata', 'IN'),
    town(3, 0, 0, 700, 'Asia/Kolkata', 'IN'),
  );
  // Asia/Calcutta is the older name of Asia/Kolkata. India in the language tag rules out the
  // larger town 1, which is listed under FR; no town is in Australia, so there the largest of the
  // zone is taken.
  expect(cityForDeviceTimeZone(index, 'Asia/Calcutta', ['en-IN', 'fr'])?.id).toBe(3);
  expect(cityForDeviceTimeZone(index, 'Asia/Calcutta', ['en-AU'])?.id).toBe(1);
  expect(cityForDeviceTimeZone(index, '', ['en-IN'])).toBeUndefined();
  // No town has the zone UTC, so the region of the language decides alone; without a region
  // nothing is left to go by.
  expect(likelyCityOfDevice(index, 'UTC', ['en-IN'])?.id).toBe(3);
  expect(likelyCityOfDevice(index, 'UTC', ['en'])).toBeUndefined();
  expect(representativeCityOfZone(index, 'Asia/Calcutta', 'UTC')?.id).toBe(1);
});

// Whoever changes the city file has to keep `zoneCities` in step: each zone of the full table is
// tried with each region, and the ids must be equal. The path is relative to the working
// directory.
test('the largest city of a zone is known without the list of all', async () => {
  const read = (file: string) => readFile(`assets/geo/${file}`);
  const all = indexOf(await readPackedText(await read('cities.tsv.gz')));
  const zones = all.table.zones.values;
  const regions = ['', 'CN', 'US'];
  const guesses = (index: CityIndex) =>
    zones.flatMap((zone) =>
      regions.map((region) => likelyCityOfDevice(index, zone, [`en-${region}`])?.id),
    );
  expect(guesses(zoneCities)).toEqual(guesses(all));
});

// The zone outweighs the region of the language, which is US in each row. UTC belongs to no
// country, and the language doesn't fill the gap.
test.each([
  ['Asia/Shanghai', 'CN'],
  ['Asia/Urumqi', 'CN'],
  ['America/New_York', 'US'],
  ['America/Adak', 'US'],
  ['America/Toronto', 'CA'],
  ['Pacific/Guam', 'GU'],
  ['Europe/Berlin', 'DE'],
  ['Europe/Jersey', 'JE'],
  ['Asia/Bangkok', 'TH'],
  ['UTC', undefined],
])('a browser in American English whose clock is that of %s is in %s', (zone, country) => {
  expect(countryOfDeviceZone(zoneCities, zone, ['en-US'])).toBe(country);
});

// The table has the longer id and the device gives the older alias. Town 1 is larger but in UTC,
// so it mustn't win.
test('a zone has its cities also under a name that only browsers still say', () => {
  const zone = 'America/Indiana/Indianapolis';
  const index = indexOf(town(1, 0, 0, 9000), town(2, 0, 0, 500, zone, 'US'));
  expect(cityForDeviceTimeZone(index, 'America/Indianapolis', ['en-US'])?.id).toBe(2);
});
