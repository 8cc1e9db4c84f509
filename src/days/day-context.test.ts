/*
 * Tests the day context and the tallies it offers, with signs computed by the real engine. Tests
 * that need stores open their own in-memory device, so signs and settings don't carry over between
 * them.
 */
import { expect, it } from 'vitest';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { buildDayContext, type DayServices, presentDayContext } from './day-context.ts';
import { readingTalliesOf } from './reading-tallies.ts';

/** 泰, which turns into 升. */
function castAt(clock: string, numbers = { a: 8, b: 9, moving: 7 }) {
  // The clock text carries no zone; the added Z reads it as UTC, in keeping with the offset of 0
  // below.
  const instantMs = Date.parse(`${clock}Z`);
  return SignEngine.compute(
    castingRequest({ methodKind: 'numbers', instantMs, tzOffsetMinutes: 0, ...numbers }),
  );
}

async function openServices(): Promise<DayServices> {
  const device = await memoryDevice();
  const started = await device.start();
  return { ...started, platform: device.platform, natal: new NatalStore(started.settings) };
}

it('counts a hexagram where a sign began, and lists the sign where it led to as well', () => {
  const [older, newer] = [castAt('2026-03-21T08:00'), castAt('2026-04-06T08:00')];
  // The older sign is passed twice but counts once: two ids make a count of 2, listed newest
  // first.
  const { hexagrams, terms } = readingTalliesOf([older, newer, older]);
  const { primary, changed } = newer.reading;
  const signIds = [newer.id, older.id];
  expect(hexagrams.get(primary.number)).toEqual({ count: 2, signIds });
  // The hexagram a sign led to lists it without counting it.
  expect(hexagrams.get(changed!.number)).toEqual({ count: 0, signIds });
  expect(terms.get('清明')).toEqual({ count: 1, signIds: [newer.id] });
});

// With civil_00 the sign of 23:30 belongs to yesterday at 00:30. With zi_23 the day began at
// 23:00, so the same sign is still today's.
it.each([
  ['civil_00', '2026-03-21T00:30', undefined],
  ['civil_00', '2026-03-20T23:50', '2026-03-20T23:30'],
  ['zi_23', '2026-03-21T00:30', '2026-03-20T23:30'],
] as const)(
  'knows the latest sign of a day that begins by %s, at %s',
  async (policy, now, latest) => {
    const services = await openServices();
    await services.settings.putSetting('pillarDayPolicy', policy);
    await services.readings.current.restoreSignEntry(castAt('2026-03-20T23:30'));
    // Kept second though cast earlier, so the result must follow the time of casting and not the
    // order of storing.
    await services.readings.current.restoreSignEntry(castAt('2026-03-20T12:00'));
    const { latestSignOfDay } = buildDayContext(services, Date.parse(`${now}Z`));
    expect(latestSignOfDay?.input.instantMs).toBe(latest && Date.parse(`${latest}Z`));
  },
);

it('is made anew when a sign was kept, and only then', async () => {
  const services = await openServices();
  const first = presentDayContext(services);
  // Compares identity: the very same object must come back.
  expect(presentDayContext(services)).toBe(first);
  await services.readings.current.restoreSignEntry(castAt('2026-03-20T12:00'));
  expect(presentDayContext(services).signs).toHaveLength(1);
});

it('counts days of a term from midnight, also for whom they begin at 23:00', async () => {
  const services = await openServices();
  await services.settings.putSetting('pillarDayPolicy', 'zi_23');
  // Only the clock is replaced; stores and settings stay those of the same services.
  const at = (time: string) => {
    const clock = { ...services.platform.clock, now: () => Date.parse(`${time}Z`) };
    return presentDayContext({ ...services, platform: { ...services.platform, clock } });
  };
  // The term began on March 20. At 23:30 on the 21st the zi_23 day has already turned, yet the
  // count stays 1 until midnight.
  expect(at('2026-03-21T23:30').daysIntoTerm).toBe(1);
  expect(at('2026-03-22T00:30').daysIntoTerm).toBe(2);
});
