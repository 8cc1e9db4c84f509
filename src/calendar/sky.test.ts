/*
 * Checks what the calendar says about Sun, Moon, stars, shadows and directions. Rises and sets are
 * held against astronomy-engine, which works them out independently; the other cases use fixed
 * instants with known answers and values that lie exactly on a boundary. The time zone data is
 * loaded once before the first test, since the cases with named zones build a ZoneClock. Otherwise
 * the tests share only the constant device clock, so they can run in any order.
 */
import { Body, Observer, SearchRiseSet } from 'astronomy-engine';
import { beforeAll, describe, expect, it } from 'vitest';
import { ambientSkyAt, hemisphereOf } from './ambient-sky.ts';
import { formatHourMinute, msPerDay } from './clock-reading.ts';
import { culminationPhrase } from './culminations.ts';
import { daySpanOf } from './day-division.ts';
import { deltaTSeconds } from './delta-t.ts';
import { mountainDirectionOf, nearestTrigramDirection } from './directions.ts';
import { julianDayOf } from './julian-day.ts';
import { lodgeStars } from './lodge-stars.ts';
import { lodgeStarPosition, meridianLodgeAt } from './meridian-lodge.ts';
import { moonAgeDays, moonPhaseName } from './moon.ts';
import { computeSkyDay, scanHorizonCrossings } from './sky-day.ts';
import { dialShadowAt } from './sundial.ts';
import { ensureTimeZoneDatabase } from './time-zones.ts';
import { ZoneClock } from './zone-clock.ts';

beforeAll(ensureTimeZoneDatabase);
/**
 * Stands in for the device's own clock with a constant UTC, so results don't depend on the machine
 * that runs the tests.
 */
const device = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };

describe('a day of Sun and Moon', () => {
  it.each([
    ['Shanghai', 2024, 2, 10, 31.23, 121.47, 480],
    ['Ushuaia', 2024, 6, 21, -54.8019, -68.303, -180],
    ['Reykjavik', 2099, 12, 21, 64.15, -21.94, 0],
    ['Quito', 1905, 3, 20, -0.18, -78.47, -300],
  ])('in %s has the rises and sets of the full theory', (_, year, month, day, ...where) => {
    const [latitude, longitude, offsetMinutes] = where;
    // Local midnight as an instant: for Shanghai, 480 minutes ahead, 10 February begins at 16:00
    // UTC on the 9th.
    const midnightMs = Date.UTC(year, month - 1, day) - offsetMinutes * 60_000;
    const observer = new Observer(latitude, longitude, 0);
    // The search is limited to one day and gives null when nothing happens in it, which becomes an
    // empty list. It finds the first event only, so the chosen days may have no more than one of
    // each kind.
    const expected = (body: Body, direction: number) => {
      const event = SearchRiseSet(body, observer, direction, new Date(midnightMs), 1);
      return event ? [event.date.getTime()] : [];
    };
    const span = { startMs: midnightMs, endMs: midnightMs + msPerDay };
    const sky = computeSkyDay(span, latitude, longitude);
    for (const [instantsMs, body, direction] of [
      [sky.sunrises, Body.Sun, 1],
      [sky.sunsets, Body.Sun, -1],
      [sky.moonrises, Body.Moon, 1],
      [sky.moonsets, Body.Moon, -1],
    ] as const) {
      const wanted = expected(body, direction);
      // Comparing the lengths first catches a missing or an extra event, and makes sure that
      // wanted[i] exists below.
      expect(instantsMs).toHaveLength(wanted.length);
      instantsMs.forEach((instantMs, i) => {
        expect(Math.abs(instantMs - wanted[i]!)).toBeLessThan(60_000);
      });
    }
  });

  it('may pass without a sunset, and without the Moon', () => {
    // Months count from 0, so this is 20 June, 22:00 UTC: midnight in Tromsø on summer time. The
    // nearly full Moon stands opposite the midsummer Sun, so it stays down while the Sun stays up.
    const midnightMs = Date.UTC(2024, 5, 20, 22);
    const day = { startMs: midnightMs, endMs: midnightMs + msPerDay };
    const tromso = computeSkyDay(day, 69.6492, 18.9553);
    expect(tromso).toMatchObject({ sunStatus: 'always_up', daylightMinutes: 1440, sunsets: [] });
    expect(tromso).toMatchObject({ moonStatus: 'always_down', moonPhaseName: '望月' });
  });

  it('keeps what happens in its last half minute', () => {
    const day = { startMs: 0, endMs: msPerDay };
    // A made-up altitude that passes zero 1439.8 minutes after the epoch. Rounded to the nearest
    // minute the rise would land on 1440, which is already the next day; it has to be kept as
    // minute 1439.
    const lateRise = (julianDay: number) => julianDay - (julianDayOf(0) + 1439.8 / 1440);
    expect(scanHorizonCrossings(lateRise, day).rises).toEqual([1439 * 60_000]);
    const next = { startMs: msPerDay, endMs: 2 * msPerDay };
    // The altitude is above zero from the start of the next day, so the same rise must not be told
    // twice.
    expect(scanHorizonCrossings(lateRise, next).events).toEqual([]);
  });

  // On these dates the clocks jump at two in the morning, forward in Berlin and Los Angeles, back
  // in New York. The local day is therefore 23 or 25 hours long.
  it.each([
    ['Europe/Berlin', 2027, 3, 28, 52.52, 13.41, 'rises 01:27'],
    ['America/New_York', 2027, 11, 7, 40.71, -74.01, 'sets 00:51'],
    ['America/Los_Angeles', 2027, 3, 14, 34.05, -118.24, ''],
  ])('in %s keeps its clock in a night when that changes', (zone, year, month, day, ...rest) => {
    const [latitude, longitude, expected] = rest;
    const clock = new ZoneClock(zone, device);
    const sky = computeSkyDay(daySpanOf(clock, { year, month, day }), latitude, longitude);
    // Keeps the events that the local clock puts before three, around the change. With none left
    // the joined text is empty, as Los Angeles expects.
    const early = (verb: string, instantsMs: readonly number[]) =>
      instantsMs
        .map((instantMs) => clock.toLocal(instantMs))
        .filter(({ hour }) => hour < 3)
        .map((reading) => `${verb} ${formatHourMinute(reading)}`);
    const told = [...early('rises', sky.moonrises), ...early('sets', sky.moonsets)];
    expect(told.join()).toBe(expected);
  });
});

describe('the Moon', () => {
  it('is new again after 29 days and a half', () => {
    // From milliseconds since 1970 to a Julian day; 2440587.5 is the Julian day of the Unix epoch.
    const newMoon = Date.UTC(2024, 1, 9, 22, 59) / 86_400_000 + 2440587.5;
    // With 0 digits anything within half a day of 29.5 passes. The offset of 0.02 days is about 29
    // minutes on either side of the new moon.
    expect(moonAgeDays(newMoon - 0.02)).toBeCloseTo(29.5, 0);
    // An exact 0 requires a rounded age, as the bare difference would be about 0.02.
    expect(moonAgeDays(newMoon + 0.02)).toBe(0);
  });

  // The new moon reaches from 11.25 degrees before the Sun to just short of 11.25 after it: 348.75
  // still belongs to it, 11.25 doesn't. The -10 shows that angles below zero are wrapped.
  it.each([
    [-10, '朔月'],
    [11.25, '娥眉月'],
    [90, '上弦月'],
    [180, '望月'],
    [348.75, '朔月'],
  ])('at %f degrees from the Sun is %s', (elongation, name) => {
    expect(moonPhaseName(elongation)).toBe(name);
  });
});

describe('the stars', () => {
  // In Beijing this is 22:30.
  const winterNight = Date.UTC(2024, 0, 15, 14, 30);

  it('have 参 on the meridian of Beijing on a January evening', () => {
    expect(lodgeStars[meridianLodgeAt(winterNight, 39.9, 116.4).index]?.lodge).toBe('参');
    expect(culminationPhrase(12, -1)).toEqual({ simplified: '昏娄中', traditional: '昏婁中' });
  });

  it('move with the years', () => {
    // Precession carries this one 45.4 arc seconds east and 1.7 north a year, from 85.19 and -1.94.
    const { rightAscension, declination } = lodgeStarPosition(20, Date.UTC(2050, 0, 1));
    // Fifty years at 45.4 arc seconds make 2270, or 0.63 degrees: 85.19 becomes 85.82.
    expect(rightAscension).toBeCloseTo(85.82, 2);
    // Fifty times 1.7 is 85 arc seconds, or 0.024 degrees, which takes -1.94 to -1.92.
    expect(declination).toBeCloseTo(-1.92, 2);
  });

  // Each call is wrapped in a function so that it throws inside expect. NaN needs its own case
  // because every comparison with it is false, so a test for too small or too large would let it
  // through.
  it.each([
    [() => meridianLodgeAt(winterNight, 90.1, 0), 'expected −90…90°'],
    [() => meridianLodgeAt(winterNight, 0, Number.NaN), 'expected −180…180°'],
    [() => meridianLodgeAt(Date.UTC(2101, 0, 1), 0, 0), 'supports UTC years 1900–2100'],
  ])('are refused where they are not known: %s', (ask, message) => {
    expect(ask).toThrow(message);
  });
});

describe('light', () => {
  it('throws the shadow away from the Sun, then from a bright Moon', () => {
    const noon = dialShadowAt(Date.UTC(2024, 2, 20, 4), 31.23, 121.47);
    expect(noon.source).toBe('sun');
    expect(noon.shadowAzimuth).toBeCloseTo((noon.sun.azimuth + 180) % 360);
    // Midnight in Shanghai at full moon; the next line is a midnight at new moon, when nothing
    // throws a shadow.
    expect(dialShadowAt(Date.UTC(2024, 2, 25, 16), 31.23, 121.47).source).toBe('moon');
    expect(dialShadowAt(Date.UTC(2024, 2, 10, 16), 31.23, 121.47).source).toBe('none');
    expect(() => dialShadowAt(0, 91, 0)).toThrow('纬度须在 -90 到 90 之间');
  });

  it('of the scene moves in quarters of an hour, and by the clock where no place is known', () => {
    const place = { latitude: 31.23, longitude: 121.47 };
    // The first and the last second of one quarter of an hour, which must give exactly the same
    // scene.
    const [early, late] = ['2024-02-10T02:30:00Z', '2024-02-10T02:44:59Z'].map((text) =>
      ambientSkyAt(Date.parse(text), 480, place, { quantise: true }),
    );
    expect(late).toEqual(early);
    // 22:00 UTC plus 480 minutes is six in the morning, when a Sun that rises at six stands at
    // altitude 0 in the east.
    expect(ambientSkyAt(Date.parse('2024-02-10T22:00Z'), 480, undefined)).toEqual({
      sunAltitude: 0,
      sunAzimuth: 90,
      isAfternoon: false,
      moonAltitude: -10,
      moonAzimuth: 200,
      moonIllumination: 10,
    });
  });
});

// Edges fall differently in the two divisions. At 22.5 the mountain is already the one that begins
// there, while the trigram, halfway between 0 and 45, stays with the lower; 202.5 does the same.
it.each([
  [-15, '壬', '坎'],
  [352.5, '子', '坎'],
  [22.5, '丑', '坎'],
  [202.5, '未', '离'],
])('azimuth %f looks to %s and %s', (azimuth, mountain, trigram) => {
  expect(mountainDirectionOf(azimuth).name).toBe(mountain);
  expect(nearestTrigramDirection(azimuth).trigram).toBe(trigram);
});

// The last two rows make sure that the value doesn't jump on reaching 2100.
it.each([
  [1860, 7.62],
  [2005, 64.69],
  [2026.5, 69.205],
  [2027, 69.3],
  [2099.999999, 202.74],
  [2100, 202.74],
])('in %f the even time of the planets is %f seconds ahead', (year, seconds) => {
  expect(deltaTSeconds(year)).toBeCloseTo(seconds, 3);
});

// Exactly 15 degrees already counts as north or south.
it('counts the tropics to neither hemisphere', () => {
  expect([14.9, -14.9, 15, -15].map(hemisphereOf)).toEqual([
    'equatorial',
    'equatorial',
    'north',
    'south',
  ]);
});
