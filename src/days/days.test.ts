/*
 * Computes signs with the real engine from a clock reading and an offset, then checks how months,
 * days, notes and snapshots sort and count them. The tests that need settings or stored readings
 * start their own services on a memory device, so nothing carries over between them. What recurs
 * is the difference between the instant of a cast and what its own clock showed: lunar months
 * follow the clock, while the days of the index follow the instant in the home zone.
 */
import { expect, test } from 'vitest';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import type { DayPolicy } from '#calendar/pillars.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { lunarYearPair } from '#signs/words/sign-texts.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { groupSignsByDay } from './day-index.ts';
import { groupSignsByLunarMonth } from './month-groups.ts';
import { shelfNoteEntries } from './shelf-entries.ts';
import { ShelfSnapshotCache } from './shelf-snapshot.ts';
import { isCastOn } from './sign-time.ts';

interface Cast {
  /** As its own clock showed it: 2025-08-22T23:30. */
  readonly clock: string;
  /**
   * Minutes by which that clock runs ahead of UTC, negative where it runs behind; without it the
   * clock is UTC.
   */
  readonly aheadMinutes?: number;
  readonly policy?: DayPolicy;
}

function castAt({ clock, aheadMinutes = 0, policy }: Cast) {
  // The clock is read as if it were UTC, then the offset is taken off: 01:00 on 23 August at 480
  // minutes ahead is 17:00 UTC on the 22nd.
  const instantMs = Date.parse(`${clock}Z`) - aheadMinutes * 60_000;
  return SignEngine.compute(
    castingRequest({ instantMs, tzOffsetMinutes: aheadMinutes, pillarDayPolicy: policy }),
  );
}

/**
 * The platform is added by hand because `groupSignsByDay` and the snapshot cache read the device
 * zone from it, beside the readings and settings.
 */
async function openServices() {
  const device = await memoryDevice();
  return { ...(await device.start()), platform: device.platform };
}

// The home zone is UTC, and today is 22 August 2025, the last day of a leap sixth month.
test.each<[string, Cast, { month: string; isToday: boolean; day: string }]>([
  [
    'at noon',
    { clock: '2025-08-22T12:00' },
    { month: '2025-6L', isToday: true, day: '2025-08-22' },
  ],
  [
    'late, by somebody whose day ends at 23:00',
    { clock: '2025-08-22T23:30', policy: 'zi_23' },
    { month: '2025-6L', isToday: true, day: '2025-08-23' },
  ],
  [
    'after midnight in a zone ahead of home',
    { clock: '2025-08-23T01:00', aheadMinutes: 480 },
    { month: '2025-7', isToday: false, day: '2025-08-22' },
  ],
  [
    'before midnight in a zone behind home',
    { clock: '2025-08-22T22:00', aheadMinutes: -420 },
    { month: '2025-6L', isToday: true, day: '2025-08-23' },
  ],
])('a sign cast %s', async (_, cast, expected) => {
  const services = await openServices();
  // The day index goes by the user's setting and not by the policy inside the sign, so both get
  // the same one here.
  await services.settings.putSetting('pillarDayPolicy', cast.policy ?? 'civil_00');
  const sign = castAt(cast);
  const today = { year: 2025, month: 8, day: 22 };
  const [group] = groupSignsByLunarMonth([sign], lunarDateFromGregorian(2025, 8, 22));
  // The moment 0 only decides `todayKey`, which this test doesn't look at.
  const { signsByDay } = groupSignsByDay(services, 0, { signs: [sign] });
  expect({
    month: group!.key,
    isToday: isCastOn(sign, today),
    day: [...signsByDay.keys()][0],
  }).toEqual(expected);
  expect(group!.isCurrentMonth).toBe(expected.month === '2025-6L');
});

test('months and their signs stand by the clocks of the casts, the latest first', () => {
  const clocks = ['2025-07-25T09:00', '2025-07-24T12:00', '2025-07-24T20:00', '2024-07-24T20:00'];
  // Noon at 600 minutes behind is 22:00 UTC, two hours after the evening cast. The evening one
  // must still come first, because the clocks are compared and not the instants.
  const [leap, noon, evening, yearBefore] = clocks.map((clock, place) =>
    castAt({ clock, aheadMinutes: place === 1 ? -600 : 0 }),
  );
  const groups = groupSignsByLunarMonth(
    [yearBefore!, noon!, evening!, leap!],
    lunarDateFromGregorian(2025, 7, 25),
  );
  expect(groups.map(({ key, signs }) => [key, signs])).toEqual([
    ['2025-6L', [leap]],
    ['2025-6', [evening, noon]],
    ['2024-6', [yearBefore]],
  ]);
});

test('a day counts three seals at most, and so does its month', async () => {
  const services = await openServices();
  const own = services.readings.current;
  const signs = ['08:00', '10:00'].map((time) => castAt({ clock: `2025-08-22T${time}` }));
  for (const sign of signs) {
    // `groupSignsByDay` gets no signs below and takes them from the shelf, so they have to be
    // stored before their actions are sealed.
    await own.restoreSignEntry(sign);
    for (const { id } of sign.content.actions) await own.toggleSignAction(sign.id, id);
  }
  const index = groupSignsByDay(services, 0);
  // The list of sealed actions isn't cut; the limit of three holds only for the two counts.
  expect(index.sealedActions.length).toBeGreaterThan(3);
  expect([...index.sealsByDay]).toEqual([['2025-08-22', 3]]);
  expect([...index.sealsByLunarMonth]).toEqual([['2025-6L', 3]]);
});

test('notes stand by the instant of their cast, and blank ones not at all', async () => {
  const { readings } = await openServices();
  const own = readings.current;
  const first = castAt({ clock: '2025-08-22T12:00' });
  // 08:00 at 600 minutes behind is 18:00 UTC, so this cast comes after the one at 12:00 UTC
  // although its clock showed less.
  const later = castAt({ clock: '2025-08-22T08:00', aheadMinutes: -600 });
  const blank = castAt({ clock: '2025-08-22T14:00' });
  for (const sign of [first, later, blank]) await own.restoreSignEntry(sign);
  await own.saveSignNote(first.id, ' first ');
  await own.saveSignNote(later.id, 'later');
  await own.saveSignNote(blank.id, '  ');
  expect(shelfNoteEntries(own).map(({ text }) => text)).toEqual(['later', 'first']);
});

test('beside a lunar date stands the name of the lunar year, not the pillar', () => {
  const between = castAt({ clock: '2026-02-09T12:00' });
  const after = castAt({ clock: '2026-02-17T12:00' });
  // 9 February 2026 lies after the solar term that turns the year pillar, but before the lunar new
  // year on the 17th, so pillar and lunar year differ.
  expect(between.calendar.pillars.yearPair.name).toBe('丙午');
  expect([between, after].map((sign) => lunarYearPair(sign).name)).toEqual(['乙巳', '丙午']);
});

test("the days until a term count down at midnight, wherever the user's own days begin", async () => {
  const services = await openServices();
  await services.settings.putSetting('pillarDayPolicy', 'zi_23');
  // One cache serves both moments. Under `zi_23` both belong to the user's 1 February, so the key
  // must also change at midnight, or the second answer would repeat the 4.
  const cache = new ShelfSnapshotCache();
  const daysLeft = ['2027-01-31T23:30Z', '2027-02-01T00:30Z'].map(
    (at) => cache.snapshotFor(services, Date.parse(at)).challengeProgress?.dayIndex,
  );
  expect(daysLeft).toEqual([4, 3]);
});
