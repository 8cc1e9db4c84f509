import { beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { setPlaceCity } from '../picker/place-field.ts';
import { memorySettings, StandInLocation, standInPlatform } from '../stand-ins.ts';
import { CityIndex } from './city-index.ts';
import { parseCityTable } from './city-table.ts';
import { LocationService } from './location-service.ts';
import { PlaceChecks, type PlacePanel, warnedCityAway } from './place-notices.ts';
import {
  setObserver,
  setTrueSolarTime,
  solarHintFor,
  trueSolarTimeEnabled,
} from './solar-observer.ts';

const cities = [
  '1\t35.69\t139.69\tAsia/Tokyo\tJP\t\t8336599\tTokyo\t\t\t\t',
  '2\t34.69\t135.50\tAsia/Tokyo\tJP\t\t2753862\tOsaka\t\t\t\t',
  '3\t39.91\t116.40\tAsia/Shanghai\tCN\t\t18960744\tBeijing\t\t\t\t',
  '4\t43.80\t87.60\tAsia/Shanghai\tCN\t\t3029372\tUrumqi\t\t\t\t',
].join('\n');

let device: StandInLocation;
let settings: ReturnType<typeof memorySettings>;
let panel: PlacePanel;
let checks: PlaceChecks;

/**
 * Panel and settings are read through the variables above, so replacing the panel later reaches
 * checks that are already open. The clock of the panel is at 480 minutes, the offset that Beijing
 * keeps.
 */
const openPanel = () =>
  new PlaceChecks({
    service: new LocationService(
      settings,
      standInPlatform(device, 'Asia/Shanghai', 480),
      async () => new CityIndex(parseCityTable(cities, '')),
    ),
    panel: () => panel,
  });

const choose = async (id: number) => {
  panel = { ...panel, place: setPlaceCity(id, `City ${id}`) };
  await checks.onPanelUpdated();
};

beforeAll(ensureTimeZoneDatabase);

beforeEach(() => {
  device = new StandInLocation();
  device.answer = 'granted';
  device.place = { latitude: 39.9, longitude: 116.4 };
  settings = memorySettings();
  panel = { place: setPlaceCity(3, 'Beijing'), offsetMinutes: 480 };
  checks = openPanel();
});

// Tokyo keeps 540 minutes against the panel's 480. Switching solar time on forces another check of
// the same place, and the notice must survive it although its zone is already stored as warned.
// Osaka shares Tokyo's zone, so it raises nothing new.
test('another time zone is told of once, and stays until the place changes', async () => {
  await checks.startPlaceChecks();
  expect(checks.notices.value.zoneMismatch).toBe(false);
  await choose(1);
  expect(checks.notices.value.zoneMismatch).toBe(true);
  await setTrueSolarTime(settings, true);
  await checks.onPanelUpdated();
  expect(checks.notices.value.zoneMismatch).toBe(true);
  await choose(2);
  expect(checks.notices.value.zoneMismatch).toBe(false);
  await choose(1);
  expect(checks.notices.value.zoneMismatch).toBe(false);
});

describe('with solar time on', () => {
  beforeEach(() => setTrueSolarTime(settings, true));

  test('a chosen city far from the device is told of once', async () => {
    await setObserver(settings, 1);
    await checks.startPlaceChecks();
    expect(checks.notices.value.awayCity?.name).toBe('Tokyo');
    checks.noteShown('awayCity');
    // Read without waiting, since noteShown starts its write and returns nothing to await.
    expect(warnedCityAway(settings)).toEqual(['1']);
    // Another place in the panel makes the look differ and so forces a fresh check. The city is
    // stored as warned by now, and the notice stays only because it is still showing.
    await choose(4);
    expect(checks.notices.value.awayCity?.name).toBe('Tokyo');

    checks = openPanel();
    await checks.startPlaceChecks();
    expect(checks.notices.value.awayCity).toBeUndefined();
  });

  test('nothing is asked of a chosen moment, and a missing place is told of', async () => {
    device.answer = 'denied';
    await checks.startPlaceChecks();
    expect(checks.notices.value.noObserverPlace).toBe(true);
    panel = { ...panel, chosenInstantMs: Date.UTC(2026, 0) };
    await checks.onPanelUpdated();
    expect(checks.notices.value.noObserverPlace).toBe(false);
  });
});

test('solar time is offered where it lies half an hour from the clock', async () => {
  await checks.startPlaceChecks();
  expect(checks.notices.value.solarPromptMinutes).toBeUndefined();

  // Four minutes of time go with each degree of longitude, and 480 minutes belong to 120° east.
  // Beijing at 116.4° lies about 14 minutes behind by longitude, below the limit of 30, while
  // 87.6° gives about 130 minutes.
  device.place = { latitude: 43.8, longitude: 87.6 };
  checks = openPanel();
  await checks.startPlaceChecks();
  expect(checks.notices.value.solarPromptMinutes).toBeLessThan(-120);
  checks.noteShown('solarPrompt');
  await choose(4);
  expect(checks.notices.value.solarPromptMinutes).toBeLessThan(-120);
  await checks.enableSolarFromPrompt();
  expect(checks.notices.value.solarPromptMinutes).toBeUndefined();
  expect(trueSolarTimeEnabled(settings)).toBe(true);
});

// The rows sit on the edges: 3299 / 600 is just under 5.5 and rounds to 50 minutes, while 3300 /
// 600 is 5.5, rounds to 60 and is told as one hour.
test.each([
  [1799, undefined],
  [1800, { ahead: true, unit: 'minutes', amount: 30 }],
  [-2000, { ahead: false, unit: 'minutes', amount: 30 }],
  [3299, { ahead: true, unit: 'minutes', amount: 50 }],
  [3300, { ahead: true, unit: 'hours', amount: 1 }],
  [5400, { ahead: true, unit: 'hours', amount: 2 }],
])('%d seconds are told as %o', (seconds, hint) => {
  expect(solarHintFor(seconds)).toEqual(hint);
});
