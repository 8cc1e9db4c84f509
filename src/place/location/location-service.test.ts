/*
 * Tests LocationService together with the rounding, the cache and the permission notes beneath it,
 * on a device, a clock and preferences held in memory. Each test gets a fresh set, then changes
 * the device's answers between calls and looks at what the service returns, what it keeps and
 * which questions reached the device.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { memorySettings, StandInLocation, standInPlatform } from '../stand-ins.ts';
import { CityIndex } from './city-index.ts';
import { parseCityTable } from './city-table.ts';
import { clearCachedDeviceLocation, toHundredths } from './location-fix.ts';
import { LocationService } from './location-service.ts';

const munich = '7\t48.137\t11.575\tEurope/Berlin\tDE\tBavaria\t1260391\tMunich\t\t慕尼黑\t\t';
const loadIndex = async () => new CityIndex(parseCityTable(munich, ''));

let device: StandInLocation;
let platform: ReturnType<typeof standInPlatform>;
let settings: ReturnType<typeof memorySettings>;
let service: LocationService;

beforeEach(() => {
  device = new StandInLocation();
  platform = standInPlatform(device);
  settings = memorySettings();
  service = new LocationService(settings, platform, loadIndex);
});

// 1.005 times 100 gives 100.49999999999999; the small push in toHundredths lifts it over the half,
// to 101. Halves go away from zero, so -12.5 becomes -13.
test.each([
  [1.005, 101],
  [-1.005, -101],
  [-0.125, -13],
  [Number.NaN, 0],
])('%d degrees are %d hundredths', (degrees, hundredths) => {
  expect(toHundredths(degrees)).toBe(hundredths);
});

test('a place is found, kept for the user and read again', async () => {
  device.answer = 'granted';
  const fix = await service.currentLocation();
  expect(fix).toMatchObject({ latE2: 4814, lonE2: 1158, source: 'device', cityId: 7 });
  expect(service.permissionStatus).toBe('authorized');
  // The service doesn't await its write, yet a second one on the same settings must read an equal
  // fix. So the sampling time has to survive its way through text to the millisecond.
  expect(new LocationService(settings, platform, loadIndex).fix).toEqual(fix);

  // Preference keys depend on the scope, and the service rereads its fix when the scope changes.
  settings.setCurrentScope('other');
  expect(service.fix).toBeUndefined();
  settings.setCurrentScope(undefined);
  expect(service.fix).toEqual(fix);
  await clearCachedDeviceLocation(settings);
  expect(settings.preferences.keys().filter((key) => key.includes('cached'))).toEqual([]);
});

test('a place is looked for again after six hours, or in another time zone', async () => {
  device.answer = 'granted';
  const first = await service.currentFix();
  // One millisecond short of six hours the same object comes back; at exactly six hours the fix is
  // stale.
  platform.clock.nowMs += 6 * 3_600_000 - 1;
  expect(await service.currentFix()).toBe(first);
  platform.clock.nowMs += 1;
  const second = await service.currentFix();
  expect(second).not.toBe(first);
  // The clock stands still here, so only the zone stored with the second fix makes it stale.
  platform.zone.id = 'Asia/Tokyo';
  expect(await service.currentFix()).not.toBe(second);
  expect(device.calls).toHaveLength(3);
});

test('whoever has more patience asks again after the others', async () => {
  device.answer = 'granted';
  // The call with 3000 joins the request with 5000, which waits long enough for both. The one with
  // 12000 lets that finish, then makes its own.
  await Promise.all([5000, 3000, 12_000].map((limitMs) => service.readDevicePosition(limitMs)));
  expect(device.calls).toEqual(['locate 5000', 'locate 12000']);
});

test('a place found for one user is not told to the next', async () => {
  device.answer = 'granted';
  device.delayMs = 50;
  const late = service.readDevicePosition();
  // The scope may change only once the request is out. Any earlier, the request would be made for
  // the new user and its place kept.
  await vi.waitFor(() => expect(device.calls).toHaveLength(1), { ...patience, interval: 1 });
  settings.setCurrentScope('other');
  expect(await late).toBeUndefined();
  expect(service.fix).toBeUndefined();
});

test('without a position the last place stays, and a switched-off device is told once', async () => {
  device.answer = 'granted';
  const fix = await service.currentFix();
  device.place = undefined;
  expect(await service.currentFix({ force: true })).toBe(fix);
  device.isOn = false;
  // Added only now, so that the notice of the first fix isn't counted.
  const listener = vi.fn();
  service.listen(listener);
  expect(await service.currentFix({ force: true })).toBe(fix);
  expect(await service.currentFix({ force: true })).toBe(fix);
  expect(service.permissionStatus).toBe('serviceDisabled');
  // The second forced call finds the status unchanged, and setPermissionStatus then tells no one.
  expect(listener).toHaveBeenCalledOnce();
});

test('a table that could not be read is read again on the next call', async () => {
  const load = vi.fn().mockRejectedValueOnce(new Error('no network')).mockImplementation(loadIndex);
  service = new LocationService(settings, platform, load);
  expect(await service.cityIndexOrNothing()).toBeUndefined();
  expect((await service.loadCityIndex()).size).toBe(1);
  expect(await service.loadCityIndex()).toBe(await service.loadCityIndex());
  // One load failed and one succeeded; the later calls share the promise of the second.
  expect(load).toHaveBeenCalledTimes(2);
});

test('a question that was waved away can be asked again, a blocked one cannot', async () => {
  device.reply = 'denied';
  // The device says "denied", but no question is on record yet, so this isn't taken for a refusal.
  expect(await service.refreshPermissionStatus()).toBe('notDetermined');
  expect(await service.requestLocationPermission()).toBe('denied');
  expect(await service.refreshPermissionStatus()).toBe('denied');
  device.reply = 'granted';
  expect(await service.requestLocationPermission()).toBe('authorized');

  // The grant just noted outweighs the earlier question, so "denied" now means that the app may
  // ask once more.
  device.answer = 'denied';
  expect(await service.refreshPermissionStatus()).toBe('notDetermined');
  device.answer = 'deniedForever';
  expect(await service.requestLocationPermission()).toBe('permanentlyDenied');
  // The last request ends before the device is asked, since a status of "permanentlyDenied" rules
  // out asking.
  expect(device.calls).toEqual(['ask', 'ask']);
});

test("the app's own question comes first, and a no to it asks nothing of the device", async () => {
  const consent = vi.fn().mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  service.consentPresenter = consent;
  expect(await service.requestLocationPermission()).toBe('notDetermined');
  expect(device.calls).toEqual([]);
  // The first no leaves no trace: the question is noted only after consent, just before the device
  // is asked.
  expect(settings.preferences.keys()).toEqual([]);
  expect(await service.requestLocationPermission()).toBe('authorized');
});
