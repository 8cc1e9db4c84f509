/*
 * Times the planning of reminders for someone with 2,000 stored signs. The signs are computed and
 * stored once while the module loads, so they add nothing to the measured time.
 */
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { castDayTest } from './cast-days.ts';
import { planReminders } from './plan-reminders.ts';
import { readReminderPrefs } from './reminder-prefs.ts';

const nowMs = Date.parse('2026-03-25T04:00:00Z');
const hourMs = 3_600_000;

await ensureTimeZoneDatabase();
const { platform, start } = await memoryDevice();
const { readings, settings } = await start();
for (let count = 0; count < 2000; count++) {
  // Ten hours apart going back from now, so the 2,000 casts reach over some 833 days and many days
  // hold two or three.
  const request = castingRequest({ instantMs: nowMs - 10 * count * hourMs, tzOffsetMinutes: 480 });
  await readings.current.restoreSignEntry(SignEngine.compute(request));
}
const text = textInNode('en');

export default [
  {
    // The home screen's hints have read the casts before.
    name: 'Plan of reminders over 2,000 signs',
    // On a phone four times as slow: 10 ms.
    aim: '2.5 ms',
    // The test for days with a cast is built anew in each run, so its cost counts as well as that
    // of the planning.
    run: () => {
      planReminders({
        text,
        nowMs,
        device: platform.zone,
        prefs: readReminderPrefs(settings.preferences),
        notices: [],
        skipDay: castDayTest({ readings, settings, platform }, nowMs),
      });
    },
  },
] satisfies Benchmark[];
