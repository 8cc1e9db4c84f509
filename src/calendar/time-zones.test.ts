/*
 * Checks how instants and clock readings lead to each other, against fixed values from the zone
 * database. Most cases sit where that is hard: at clock changes, in zones with odd seconds, under
 * old names and for unknown ids. A made-up device nine hours ahead of UTC shows where its own
 * clock is used in place of the database. Further cases cover day keys, the historical offsets and
 * solar time.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { readingOn } from './clock-reading.ts';
import { dayKeyOf } from './day-keys.ts';
import {
  HistoricalZonedTime,
  historicalUtcOffsetMinutes,
  historicalUtcOffsetSeconds,
} from './historical-zones.ts';
import { instantText } from './instant-text.ts';
import { solarTimeOffsetSeconds } from './solar-time.ts';
import { canonicalZoneId, ensureTimeZoneDatabase, lookupTimeZone } from './time-zones.ts';
import { type DeviceZone, resolveZoneOffset, toZoneTime, ZoneClock } from './zone-clock.ts';

const device: DeviceZone = {
  id: 'Asia/Tokyo',
  offsetMinutesAt: () => 540,
  // Differs from the database's 'JST' on purpose of the cases below: the abbreviation tells which
  // of the two sources answered.
  abbreviationAt: () => 'GMT+9',
};

// Before this has run only UTC is known, and a ZoneClock for New York would silently run on the
// device's 540 minutes.
beforeAll(ensureTimeZoneDatabase);

const at = (text: string) => Date.parse(text);
const wall = (text: string) => {
  // A date without a time, such as '2024-01-10', leaves hour and minute undefined.
  const [year, month, day, hour, minute] = text.split(/\D/).map(Number);
  return readingOn({ year: year!, month: month!, day: day! }, hour, minute);
};

describe('a zone clock', () => {
  it.each([
    ['a usual time', 'America/New_York', '2024-07-04 12:00', '2024-07-04T16:00:00.000Z'],
    ['a time that is skipped', 'America/New_York', '2024-03-10 02:30', '2024-03-10T07:30:00.000Z'],
    ['a time that comes twice', 'America/New_York', '2024-11-03 01:30', '2024-11-03T05:30:00.000Z'],
    [
      'a midnight that is skipped',
      'America/Sao_Paulo',
      '2018-11-04 00:00',
      '2018-11-04T03:00:00.000Z',
    ],
    [
      'a midnight that comes twice',
      'America/Havana',
      '1991-10-13 00:00',
      '1991-10-13T04:00:00.000Z',
    ],
    [
      'a year ruled by the last rule',
      'Europe/Paris',
      '2099-07-01 12:00',
      '2099-07-01T10:00:00.000Z',
    ],
    [
      'a winter without winter time',
      'America/Vancouver',
      '2027-01-15 09:02',
      '2027-01-15T16:02:00.000Z',
    ],
    ['an offset of odd seconds', 'Asia/Tehran', '1930-05-05 00:00', '1930-05-04T20:35:00.000Z'],
    ['a zone that nobody knows', 'Mars/Base', '2024-07-04 12:00', '2024-07-04T03:00:00.000Z'],
  ])('reads %s', (_, zoneId, reading, expected) => {
    const clock = new ZoneClock(zoneId, device);
    // The skipped 02:30 takes the offset before the change, -300 minutes, and becomes 07:30Z.
    // Tehran counts with whole minutes, 205 of them, so its midnight is 20:35:00Z without odd
    // seconds.
    expect(instantText(clock.fromLocal(wall(reading)))).toBe(expected);
  });

  it('takes the later of two equal times where the hint lies after the change', () => {
    const clock = new ZoneClock('America/New_York', device);
    // At the hint New York is at -300, which puts 01:30 at 06:30Z. That instant has the same
    // offset, so the candidate stands; without a hint the answer is 05:30Z.
    const hinted = clock.fromLocal(wall('2024-11-03 01:30'), { hintMs: at('2024-11-03T12:00Z') });
    expect(instantText(hinted)).toBe('2024-11-03T06:30:00.000Z');
  });

  it.each([
    ['Europe/Dublin', '2024-01-10', 0],
    ['Europe/Dublin', '2024-07-10', 0],
    ['Africa/Casablanca', '2024-07-10', 0],
    ['Africa/Casablanca', '2027-07-10', 0],
    ['America/Vancouver', '2027-01-15', -420],
    ['Australia/Sydney', '2024-01-10', 600],
    ['Asia/Shanghai', '1919-07-01', 480],
    ['Mars/Base', '2024-07-10', 540],
  ])('of %s has its standard time on %s', (zoneId, date, expected) => {
    // Sydney's January lies in summer time, so the neighbouring periods are searched and give 600.
    // Mars/Base has no periods: the smallest of the device's twelve mid-month offsets is taken.
    expect(new ZoneClock(zoneId, device).standardOffsetMinutes(wall(date))).toBe(expected);
  });
});

describe('a zone offset', () => {
  const instantMs = at('2024-07-04T16:00Z');

  it('comes from the database, or from the device for its own zone', () => {
    // For the device's own zone the offset is the device's, yet the name is still the database's.
    // 16:00Z plus 540 minutes is 01:00 on the next day, hence the 5th.
    expect(resolveZoneOffset('Asia/Tokyo', instantMs, device)).toEqual({
      zoneId: 'Asia/Tokyo',
      offsetMinutes: 540,
      abbreviation: 'JST',
      localDate: { year: 2024, month: 7, day: 5 },
    });
    expect(resolveZoneOffset('', instantMs, device)?.abbreviation).toBe('GMT+9');
    expect(resolveZoneOffset('UTC', instantMs, device)?.abbreviation).toBe('UTC');
    expect(resolveZoneOffset('Mars/Base', instantMs, device)).toBeUndefined();
    // An unknown zone has no offset to resolve, but reading a clock in it falls back to the
    // device.
    expect(toZoneTime(instantMs, 'Mars/Base', device).hour).toBe(1);
  });

  it('is found under old names too', () => {
    expect(canonicalZoneId('Asia/Calcutta')).toBe('Asia/Kolkata');
    // Every plain object inherits a `constructor`, so a lookup that didn't ask for own keys would
    // return a function here.
    expect(canonicalZoneId('constructor')).toBe('constructor');
    // Only the periods are compared, since each zone keeps the id it was asked for.
    expect(lookupTimeZone('US/Eastern')?.periods).toEqual(
      lookupTimeZone('America/New_York')?.periods,
    );
  });
});

it('gives an hour before midnight to the next day where the day begins at 23:00', () => {
  // The hour 23 carries day, month and year over at once.
  expect(dayKeyOf(2024, 12, 31, 23, 'zi_23')).toBe('2025-01-01');
  expect(dayKeyOf(2024, 12, 31, 22, 'zi_23')).toBe('2024-12-31');
  expect(dayKeyOf(999, 3, 7, 23, 'legacy_zi_coupled')).toBe('0999-03-07');
});

describe('the clocks of old', () => {
  it.each([
    ['Asia/Kolkata', -8.64e15, 21200],
    ['Asia/Kolkata', -3155694800000, 19270],
    ['Asia/Kolkata', -2019705670000, 19800],
    ['Asia/Singapore', -2038200925001, 24925],
    ['Asia/Harbin', -1600675200000, 32400],
    ['Asia/Harbin', -1585904400000, 28800],
    ['America/New_York', -1333908000000, -18000],
    ['America/New_York', -1333908000001, -14400],
    ['Asia/Hong_Kong', at('1941-07-01T00:00Z'), 28800],
  ])('of %s at %i are %i seconds ahead', (zoneId, instantMs, expected) => {
    // The two New York rows are one millisecond apart: a change belongs to the new offset from its
    // very first instant.
    expect(historicalUtcOffsetSeconds(zoneId, instantMs)).toBe(expected);
  });

  it.each([
    ['1919-04-13 00:30', '1919-04-12T16:30:00.000Z'],
    ['1919-04-13 01:00', '1919-04-12T16:00:00.000Z'],
    ['1919-09-30 22:30', '1919-09-30T13:30:00.000Z'],
    ['1919-09-30 23:00', '1919-09-30T15:00:00.000Z'],
  ])('read %s in Shanghai', (reading, expected) => {
    // 23:00 on 30 September comes twice, at 14:00Z and at 15:00Z. The later is expected here,
    // while ZoneClock without a hint takes the earlier.
    expect(instantText(HistoricalZonedTime.fromLocal('Asia/Shanghai', wall(reading)))).toBe(
      expected,
    );
  });

  it('keep a birth at midnight on its day', () => {
    const birth = HistoricalZonedTime.fromLocal('Asia/Singapore', wall('1903-05-05 00:00'));
    // The offset is 24925 seconds, or 415 minutes and 25 seconds. Counted with 415 minutes this
    // midnight would read 23:59:35 on the day before; 416 keeps it on the 5th.
    expect(historicalUtcOffsetMinutes('Asia/Singapore', birth)).toBe(416);
  });

  it('refuse a zone that nobody knows', () => {
    // Unlike ZoneClock, this doesn't fall back to the device's clock.
    expect(() => historicalUtcOffsetSeconds('Mars/Base', 0)).toThrow(
      'Unknown historical timezone: Mars/Base',
    );
  });
});

it('wraps the time of a sundial around the date line', () => {
  const offset = solarTimeOffsetSeconds(at('2024-02-10T00:00Z'), 18000, -720);
  expect(offset).toBe(solarTimeOffsetSeconds(at('2024-02-10T00:00Z'), 0, 0));
  // What remains is the equation of time: in mid-February the sundial is some 14 minutes behind.
  expect(Math.round(offset / 60)).toBe(-14);
});
