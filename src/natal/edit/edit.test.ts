/*
 * Checks the rules beneath the edit page without drawing it: how the dial turns exact minutes into
 * double-hours and back, what a draft takes over from it, how solar time differs from clock time,
 * and whether the layout fits. Most cases are tables of inputs and expected results. The zone and
 * solar cases work on real time zone data, so that is loaded before the tests run.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { zoneCities } from '#place/location/zone-cities.ts';
import { computeNatalChart } from '#store/birth/natal-chart.ts';
import { type NatalEntry, natalEntry } from '#store/birth/natal-entry.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { BirthDialState } from '../dial/birth-dial-state.ts';
import { pageDialLayout } from '../dial/dial-layout.ts';
import { frameStep } from '../dial/frame-step.ts';
import type { DialSelection, NatalDraft } from '../natal-draft.ts';
import { placeEditLayout } from './edit-layout.ts';
import { takeFromDial } from './follow-exact-dial.ts';
import { nearbyCities } from './nearby-cities.ts';
import { compareSolarTime } from './solar-comparison.ts';
import { birthNoonMs, utcOffsetLabel, zonePlaceName } from './zone-texts.ts';

beforeAll(ensureTimeZoneDatabase);

function newDial({ isStill = false } = {}): BirthDialState {
  const look = {
    palette: skinScenePalette(skinNamed('ink')),
    composer: new CaptionComposer(textInNode('en')),
    isStill,
  };
  const dial = new BirthDialState({ layout: pageDialLayout, lastYear: 2026, look });
  // Gives the dial a date but no hour. The cases below show that it then stands at noon, which is
  // minute 720 once exact mode is on.
  dial.setBirthMoment({ year: 1990, month: 5, day: 12 });
  return dial;
}

describe('exact times on the dial', () => {
  it('become the middle of their double-hour, and come back as that', () => {
    const dial = newDial();
    dial.setExactMode(true);
    expect(dial.exactMinute).toBe(720);
    // Minute 90 is 01:30, in the double-hour from 01:00 to 03:00. Leaving exact mode keeps only
    // its middle, hour 2, so coming back gives 2 × 60 = 120 and the 90 is gone.
    dial.setExactMinute(90);
    dial.setExactMode(false);
    expect([dial.hour, dial.exactMinute]).toEqual([2, undefined]);
    dial.setExactMode(true);
    expect(dial.exactMinute).toBe(120);
    // 23:10 already belongs to the double-hour that runs from 23:00 to 01:00, whose middle is
    // midnight. The hour therefore wraps round to 0 and is not 23.
    dial.setExactMinute(23 * 60 + 10);
    dial.setExactMode(false);
    expect(dial.hour).toBe(0);
  });

  it('are reached by a glide, or at once by who wants less motion', () => {
    const dial = newDial();
    // The sun's place counts two for each double-hour, so double-hour 2 lies at 4 and double-hour
    // 11 at 22. From noon the place falls towards 4, which is why it is still above 4 after 16 ms.
    dial.selectDoubleHour(2);
    frameStep(dial, 16);
    expect(dial.sun.place).toBeGreaterThan(4);
    expect(dial.isSettled).toBe(false);
    frameStep(dial, 700);
    expect(dial.sun).toMatchObject({ place: 4, isIdle: true });

    const still = newDial({ isStill: true });
    still.selectDoubleHour(11);
    expect(still.sun).toMatchObject({ place: 22, isIdle: true });
  });
});

describe('what a draft takes from the dial', () => {
  const take = (hour: number, exactMinute: number | undefined, kept?: Partial<NatalEntry>) => {
    const taken: unknown[] = [];
    const setDialSelection = ({ hour }: DialSelection, { minute }: { minute?: number } = {}) =>
      taken.push(hour, minute);
    const selection = { year: 1990, month: 5, day: 12, hour };
    // Without kept fields there is no entry at all, as for a birth that is entered for the first
    // time.
    const entry = kept && natalEntry({ year: 1990, month: 5, day: 12, updatedAt: 0, ...kept });
    takeFromDial({ setDialSelection } as unknown as NatalDraft, { selection, exactMinute }, entry);
    return taken;
  };
  // The calls in this table run while the tests are being collected, before beforeAll, so nothing
  // they reach may need the time zone database. 445 is 7 × 60 + 25, hence 07:25. Hours 7 and 8
  // share the double-hour from 07:00 to 09:00, while 10 lies in the next one.
  it.each([
    ['an exact time', take(7, 445), [7, 25]],
    ['a double-hour', take(8, undefined), [8, undefined]],
    ['the kept hour of the same double-hour', take(8, undefined, { hour: 7 }), [7, undefined]],
    ['another double-hour', take(10, undefined, { hour: 7 }), [10, undefined]],
    ['no longer the exact time', take(8, undefined, { hour: 7, minute: 25 }), [8, undefined]],
  ])('%s', (_, taken, expected) => expect(taken).toEqual(expected));
});

describe('a birth by the Sun', () => {
  const compare = (fields: Partial<NatalEntry>, lonE2: number) => {
    const birthplace = { cityId: 1, lonE2 };
    const timezone = 'Asia/Shanghai';
    const entry = natalEntry({ year: 1995, updatedAt: 0, timezone, birthplace, ...fields });
    return compareSolarTime({ ...entry, timezone }, computeNatalChart(entry));
  };
  it('may lie on the day before', () => {
    // 87.60° east is 32.4° west of the 120° meridian of China's clocks, at four minutes a degree
    // about 130 minutes. 01:20 less that, plus some two minutes for the equation of time in early
    // June, is 23:12 on the day before.
    const birth = compare({ month: 6, day: 1, hour: 1, minute: 20 }, 8760);
    expect(birth).toMatchObject({ time: '23:12', dayShift: -1, boundary: undefined });
    const names = ({ day, hour }: { day: { name: string }; hour: { name: string } }) =>
      `${day.name} ${hour.name}`;
    // At 23:12 the double-hour 子 has begun, yet the day is still 壬戌: the day's name changes at
    // midnight, not at 23:00.
    expect(names(birth!.bySun)).toBe('壬戌 庚子');
    expect(names(birth!.byClock)).toBe('癸亥 癸丑');
  });
  it('is an estimate without its minute, and tells which double-hours are near', () => {
    const birth = compare({ month: 6, day: 1, hour: 12 }, 10407);
    expect(birth).toMatchObject({ time: '10:58', dayShift: 0, isEstimate: true });
    // 10:58 is two minutes short of 11:00, where double-hour 5 ends and 6 begins, so both are
    // named. An hour later the estimate falls near 11:58, the middle of double-hour 6, and no
    // boundary is near.
    expect(birth!.boundary).toEqual([5, 6]);
    expect(compare({ month: 6, day: 1, hour: 13 }, 10407)!.boundary).toBeUndefined();
  });
});

it.each([
  ['Asia/Shanghai', '+8'],
  ['Asia/Kolkata', '+05:30'],
])('a birth of 1950 in %s has the offset of the chart, whatever the phone says', (zone, offset) => {
  // The device claims local mean time, 485.7 minutes or about 8 h 6 min, even for the very zone
  // that is asked about. The label must still come out as +8.
  const device = { id: zone, offsetMinutesAt: () => 485.7, abbreviationAt: () => 'LMT' };
  expect(utcOffsetLabel(zone, birthNoonMs({ year: 1950 }), device)).toBe(offset);
});

describe('the edit page', () => {
  const none = { left: 0, top: 0, right: 0, bottom: 0 };
  it.each([
    [320, 568, false],
    [390, 844, false],
    [360, 900, false],
    [768, 1024, false],
    [667, 375, true],
    [844, 390, true],
    [1180, 820, true],
  ])('has room for everything at %i by %i', (width, height, isWide) => {
    const placed = placeEditLayout({ width, height }, none, isWide);
    const { dial, captionTop, chips, plate, bar } = placed.layout;
    // Layout positions are in the layout's own units. Only after scaling and shifting can they be
    // compared with the height of the window.
    const toScreen = (y: number) => placed.top + y * placed.scale;
    expect(toScreen(bar.top)).toBeGreaterThanOrEqual(0);
    expect(toScreen(chips.top + 32)).toBeLessThanOrEqual(height);
    expect(dial.sky.top).toBeGreaterThanOrEqual(bar.top + bar.height);
    expect(captionTop).toBeGreaterThanOrEqual(dial.sky.top + dial.sky.height);
    expect(plate.top + plate.height).toBeLessThanOrEqual(dial.years.top);
    if (isWide) expect(toScreen(captionTop + 104)).toBeLessThanOrEqual(height);
  });
  it('keeps its layout for a window of the same size', () => {
    const place = () => placeEditLayout({ width: 390, height: 844 }, none, false);
    // toBe compares identity: two calls with equal but separate size objects must hand back the
    // very same layout object.
    expect(place().layout).toBe(place().layout);
  });
});

// The country matters where several share a zone: Asia/Bangkok is named after Hanoi for people of
// VN, and after Bangkok when no country is known.
it.each([
  ['Asia/Ho_Chi_Minh', undefined, 'Ho Chi Minh City', ['Ho Chi Minh City', 'Hanoi']],
  ['Asia/Bangkok', 'VN', 'Hanoi', ['Ho Chi Minh City', 'Hanoi']],
  ['Asia/Bangkok', undefined, 'Bangkok', ['Bangkok']],
  ['Europe/Berlin', 'DE', 'Berlin', ['Berlin']],
])('the clocks of %s, for people of %s, are those of %s', (zone, country, name, offered) => {
  expect(zonePlaceName(textInNode('en'), zone, { cities: zoneCities, country })).toBe(name);
  expect(nearbyCities(zoneCities, zone, country).map((city) => city.name)).toEqual(offered);
});
