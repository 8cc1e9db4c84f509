import { beforeEach, expect, test, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { pause } from '#base/pause.ts';
import { memorySettings, StandInLocation, standInPlatform } from '../stand-ins.ts';
import { CityIndex } from './city-index.ts';
import { parseCityTable } from './city-table.ts';
import { LocationService } from './location-service.ts';
import {
  type ClockBasis,
  observerPlace,
  setObserver,
  setTrueSolarTime,
  solarObserverMode,
  trueSolarTimeEnabled,
} from './solar-observer.ts';
import { SolarPlaceFlow } from './solar-place-flow.ts';

const cities = [
  '7\t48.137\t11.575\tEurope/Berlin\tDE\t\t1260391\tMunich\t\t慕尼黑\t\t',
  '8\t50.933\t6.95\tEurope/Berlin\tDE\t\t963395\tCologne\t\t科隆\t\t',
].join('\n');

let device: StandInLocation;
let settings: ReturnType<typeof memorySettings>;
let service: LocationService;
const onChanged = vi.fn();

beforeEach(() => {
  device = new StandInLocation();
  settings = memorySettings();
  service = new LocationService(
    settings,
    standInPlatform(device),
    async () => new CityIndex(parseCityTable(cities, '')),
  );
  onChanged.mockReset();
});

function openFlow(basis: ClockBasis = { kind: 'clock' }): SolarPlaceFlow {
  const flow = new SolarPlaceFlow({ service, basis, languageTag: 'en', onChanged });
  flow.open();
  return flow;
}

test('leads from the question to solar time at the place of the device', async () => {
  const flow = openFlow();
  expect(flow.view.value.step).toBe('ask');
  const asked = flow.askPermission();
  // Checked before the promise is awaited: the step must change at once, not when the answer
  // arrives.
  expect(flow.view.value.step).toBe('locating');
  await asked;
  expect(flow.view.value).toEqual({ step: 'known', placeName: 'Munich' });
  await flow.takeKnownPlace();
  expect(flow.view.value.step).toBe('done');
  // The mode was stored when the device was found; solar time is switched on only by taking the
  // place.
  expect([solarObserverMode(settings), trueSolarTimeEnabled(settings)]).toEqual(['device', true]);
  expect(onChanged).toHaveBeenCalled();

  // A second flow on the same settings begins at the end, and its place name follows later because
  // it has to be looked up.
  const next = openFlow();
  expect(next.view.value.step).toBe('done');
  await vi.waitFor(() => expect(next.view.value.placeName).toBe('Munich'), patience);
});

test('after a refusal a permission given elsewhere leads on', async () => {
  device.reply = 'deniedForever';
  const flow = openFlow();
  await flow.askPermission();
  expect(flow.view.value.step).toBe('denied');
  // Nothing is called on the flow here; it hears of the change through the listener that open has
  // set up.
  device.changePermission('granted');
  await vi.waitFor(() => expect(flow.view.value.step).toBe('known'), patience);
});

test('a device that is not found leaves the choice of a city', async () => {
  device.place = undefined;
  const flow = openFlow();
  await flow.askPermission();
  expect(flow.view.value.step).toBe('nofix');
  // With solar time already on, a pick leads straight to 'done' and not to 'known'.
  await setTrueSolarTime(settings, true);
  await flow.takePick({ label: 'Cologne', value: 8, kind: 'city', near: false });
  expect(flow.view.value).toEqual({ step: 'done', placeName: 'Cologne' });
  expect(await observerPlace(service)).toMatchObject({ city: { id: 8 }, source: 'city' });
});

test('what was found for one user is not stored for the next', async () => {
  device.answer = 'granted';
  await service.refreshPermissionStatus();
  device.delayMs = 20;
  const flow = openFlow();
  expect(flow.view.value.step).toBe('locating');
  // The scope may change only once the reading is under way, or the test would not cover a late
  // answer. The pause of 60 ms then outlasts the delay of 20.
  await vi.waitFor(() => expect(device.calls).toHaveLength(1), { ...patience, interval: 1 });
  settings.setCurrentScope('other');
  await pause(60);
  expect(onChanged).not.toHaveBeenCalled();
  // Read in the new scope, where a late write would land, since keys are scoped at the time of
  // writing.
  expect(solarObserverMode(settings)).toBeUndefined();
});

test('a reading of solar time is explained, whatever the permission', async () => {
  // A saved city and a missing permission would both suggest other steps; the basis of the reading
  // outweighs them.
  await setObserver(settings, 8);
  expect(openFlow({ kind: 'solar' }).view.value.step).toBe('info');
});
