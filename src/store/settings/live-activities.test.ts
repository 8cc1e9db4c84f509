/*
 * Checks when double-hours begin, and that the countdown settings are written and removed as a
 * whole. All times are local ones of a zone fixed at UTC+8, so the results don't depend on the
 * machine.
 */
import { expect, test } from 'vitest';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { LiveActivitySettings, nextDoubleHourStart } from './live-activities.ts';

const device = { id: 'Asia/Shanghai', offsetMinutesAt: () => 480, abbreviationAt: () => 'CST' };
const at = (local: string) => Date.parse(`${local}+08:00`);

// A double-hour that begins this very minute counts as begun, so the second row gives the next
// day; the last one crosses the end of a month.
test.each([
  ['2026-03-25T22:59', 0, '2026-03-25T23:00'],
  ['2026-03-25T23:00', 0, '2026-03-26T23:00'],
  ['2026-03-25T00:30', 1, '2026-03-25T01:00'],
  ['2026-03-31T23:30', 1, '2026-04-01T01:00'],
])('from %s on, double-hour %i begins next at %s', (now, branch, next) => {
  expect(nextDoubleHourStart(at(now), branch, device)).toBe(at(next));
  expect(() => nextDoubleHourStart(at(now), 12, device)).toThrow(RangeError);
});

test('a countdown that is switched off leaves nothing behind', async () => {
  const preferences = memoryPreferences({});
  const activities = new LiveActivitySettings(preferences);
  const now = { nowMs: at('2026-03-25T15:40'), device };
  await activities.turnTargetHour(true, now);
  // No branch is stored, so the default 10 applies: (2 · 10 + 23) % 24 = 19.
  expect(preferences.get('liveActivity.targetChen.targetAt')).toBe(at('2026-03-25T19:00'));
  await activities.turnTargetHour(false, now);
  expect(preferences.keys()).toEqual(['liveActivity.targetChen.enabled']);
});

test('what belongs together is stored whole or not at all', async () => {
  const preferences = memoryPreferences({ 'liveActivity.targetChen.zhiIndex': 3 });
  const { set } = preferences;
  // Only the start time fails to be stored, so whatever else was written must be taken back, and
  // the branch is 3 again.
  preferences.set = async (key, value) =>
    key.endsWith('startedAt') ? false : set.call(preferences, key, value);
  const activities = new LiveActivitySettings(preferences);
  const now = { nowMs: at('2026-03-25T15:40'), device };
  expect(await activities.chooseTargetHour(5, now)).toBe(false);
  expect(preferences.keys().map((key) => preferences.get(key))).toEqual([3]);
});
