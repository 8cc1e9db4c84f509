/*
 * Checks when heedOwnClock lets a device overrule the time zone database for its own zone. Made-up
 * devices follow one zone until a given day and another from then on. The correction goes into the
 * database that all tests here share, so the cases that change something use other zones than
 * those that must not.
 */
import { beforeAll, expect, test } from 'vitest';
import { heedOwnClock } from './own-clock.ts';
import { ensureTimeZoneDatabase, lookupTimeZone } from './time-zones.ts';
import { type DeviceZone, ZoneClock } from './zone-clock.ts';

beforeAll(ensureTimeZoneDatabase);

const at = (text: string) => Date.parse(`${text}T12:00Z`);
const nowMs = at('2028-01-15');
const noDevice = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'Own' };

/** A device whose clocks run as those of another zone do, from a day on. */
function deviceIn(id: string, otherId: string, sinceMs = 0): DeviceZone {
  const [own, other] = [id, otherId].map((name) => new ZoneClock(name, noDevice));
  const offsetMinutesAt = (atMs: number) => (atMs < sinceMs ? own! : other!).offsetMinutesAt(atMs);
  return { ...noDevice, id, offsetMinutesAt };
}

test.each([
  ['no longer changes its clocks', 'America/New_York', 'America/Puerto_Rico', [-240, -240, -240]],
  ['changes them again', 'America/Phoenix', 'America/Denver', [-420, -360, -420]],
] as const)(
  'a device in a zone that %s is right, but not for the past',
  (_, id, otherId, expected) => {
    const device = deviceIn(id, otherId, at('2027-06-15'));
    // The last of these precedes the device's change in June 2027, so the correction must leave
    // all four alone.
    const past = ['2020-01-15', '2020-07-15', '2026-07-15', '2027-02-15'].map(at);
    const offsetsOfPast = () => past.map((atMs) => new ZoneClock(id, device).offsetMinutesAt(atMs));
    const before = offsetsOfPast();
    heedOwnClock(device, nowMs);
    expect(offsetsOfPast()).toEqual(before);
    const clock = new ZoneClock(id, device);
    // Offsets in January and July 2028, then the standard offset in July, which leaves out summer
    // time.
    const [winter, summer, standard] = expected;
    expect(clock.offsetMinutesAt(nowMs)).toBe(winter);
    expect(clock.offsetMinutesAt(at('2028-07-15'))).toBe(summer);
    expect(clock.standardOffsetMinutes({ year: 2028, month: 7, day: 15 })).toBe(standard);
  },
);

test.each([
  ['agrees', 'Europe/Berlin'],
  ['has the clock of another zone', 'Asia/Shanghai'],
])('a device that %s changes nothing', (_, otherId) => {
  const before = lookupTimeZone('Europe/Paris');
  // Without a start day the device has differed since 1970. A difference that old is taken for a
  // clock from elsewhere, not for a new rule.
  heedOwnClock(deviceIn('Europe/Paris', otherId), nowMs);
  // Compares identity: even an equal copy of the zone would fail.
  expect(lookupTimeZone('Europe/Paris')).toBe(before);
});
