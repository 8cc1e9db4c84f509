/*
 * Times buildDayContext with 2,000 signs in the store, which is filled once when the module loads.
 */
import { msPerDay } from '#calendar/clock-reading.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import type { Benchmark } from '../../tools/run/bench-types.ts';
import { buildDayContext } from './day-context.ts';

const nowMs = Date.parse('2026-03-25T04:00:00Z');

const device = await memoryDevice();
const started = await device.start();
const services = {
  ...started,
  platform: device.platform,
  natal: new NatalStore(started.settings),
};
// One sign a day, going back from nowMs, with varied numbers: day 13 gives a = 6, b = 2, moving =
// 2.
for (let days = 0; days < 2000; days++)
  await services.readings.current.restoreSignEntry(
    SignEngine.compute(
      castingRequest({
        methodKind: 'numbers',
        instantMs: nowMs - days * msPerDay,
        tzOffsetMinutes: 480,
        a: 1 + (days % 8),
        b: 1 + ((days >> 3) % 8),
        moving: 1 + (days % 6),
      }),
    ),
  );

export default [
  {
    name: 'Context of a day over 2,000 signs',
    // On a phone four times as slow: 20 ms.
    aim: '5 ms',
    // Calls the builder directly, as presentDayContext could hand back its shared context after
    // the first run.
    run: () => {
      buildDayContext(services, nowMs);
    },
  },
] satisfies Benchmark[];
