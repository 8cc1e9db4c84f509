/*
 * Checks which clock and place a reading is said to follow, and when the hint about solar time is
 * given. Each test builds a location service from two cities and a device zone, then asks about
 * casts made at one fixed instant with a chosen clock offset.
 */
import { beforeAll, expect, test } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { CityIndex } from '#place/location/city-index.ts';
import { parseCityTable } from '#place/location/city-table.ts';
import { LocationService } from '#place/location/location-service.ts';
import { markSolarHintShown, setObserver } from '#place/location/solar-observer.ts';
import { memorySettings, StandInLocation, standInPlatform } from '#place/stand-ins.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { loadSolarTimeHint, readingClockBasisFor } from './clock-basis.ts';

const cities = [
  '1\t52.52\t13.41\tEurope/Berlin\tDE\t\t3426354\tBerlin\t\t\t\t',
  '2\t40.42\t-3.70\tEurope/Madrid\tES\t\t3255944\tMadrid\t\t\t\t',
].join('\n');

const serviceIn = (zone: string, offsetMinutes: number) =>
  new LocationService(
    memorySettings(),
    standInPlatform(new StandInLocation(), zone, offsetMinutes),
    async () => new CityIndex(parseCityTable(cities, '')),
  );

const castAhead = (tzOffsetMinutes: number) =>
  castingRequest({ instantMs: Date.UTC(2026, 0, 5, 9), methodKind: 'numbers', tzOffsetMinutes });

beforeAll(ensureTimeZoneDatabase);

test('a place is named only where clocks showed the time of the cast', async () => {
  const service = serviceIn('Europe/Berlin', 60);
  await setObserver(service.settings, 1);
  const read = (aheadMinutes: number) =>
    readingClockBasisFor(castAhead(aheadMinutes), service, 'en');
  // Berlin is 60 minutes ahead of UTC in January, the same as the cast, so the observer's city may
  // be named.
  expect(await read(60)).toEqual({
    kind: 'known',
    placeLabel: 'Berlin',
    source: 'city',
    cityId: 1,
  });
  // A cast 480 minutes ahead cannot come from Berlin's clock, so the city is left out.
  expect(await read(480)).toEqual({ kind: 'clock' });
});

test('who was never told hears how far the Sun lies from the clock', async () => {
  // Madrid's longitude of -3.70 gives -888 seconds; less the clock's 3600 that is -4488, about an
  // hour and a quarter behind, told as one hour.
  const hint = { ahead: false, unit: 'hours', amount: 1 };
  const service = serviceIn('Europe/Madrid', 60);
  expect(await loadSolarTimeHint(castAhead(60), service)).toEqual(hint);
  await markSolarHintShown(service.settings);
  expect(await loadSolarTimeHint(castAhead(60), service)).toBeUndefined();
});
