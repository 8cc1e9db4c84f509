/*
 * Times the hint engine over 2,000 stored signs, once after a record has changed and once with
 * everything unchanged. Loading the module fills an in-memory device with the signs and then swaps
 * the database's change call for a stub that answers with one packed record. The signs have to be
 * restored before the engine is made and before the entry for the stub is looked up.
 */
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { packRecords } from '#store/records/record-pieces.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import type { Benchmark } from '../../tools/run/bench-types.ts';
import { guidanceOf } from './guidance-engine.ts';

const nowMs = Date.parse('2026-03-25T04:00:00Z');
const hourMs = 3_600_000;

const device = await memoryDevice();
const started = await device.start();
const services = {
  ...started,
  platform: device.platform,
  natal: new NatalStore(started.settings),
};
const readings = services.readings.current;
/**
 * The offset of 480 minutes puts `nowMs`, 04:00 UTC, at noon local time.
 */
const signAt = (instantMs: number) =>
  SignEngine.compute(castingRequest({ instantMs, tzOffsetMinutes: 480 }));
// Signs lie 10 hours apart, the newest at `nowMs` and the oldest 19,990 hours or about 833 days
// before. The lookup of `entry` below relies on the one at `nowMs`.
for (let count = 0; count < 2000; count++)
  await readings.restoreSignEntry(signAt(nowMs - 10 * count * hourMs));
const engine = guidanceOf(services);

// The database works beside the page, which only has to take over what has changed.
const { store } = services.readings.repository;
const entry = services.readings.repository.entryBySignId(readings.scope, signAt(nowMs).id)!;
let changes = 0;
device.database.change = async <T>() =>
  packRecords(readings.scope, [{ ...entry, updatedAt: changes }]) as T;

export default [
  {
    name: 'Hint over 2,000 signs after a change',
    // On a phone four times as slow: 10 ms.
    aim: '2.5 ms',
    run: async () => {
      // Raised before the stub reads it, so each run hands over a record with a later `updatedAt`
      // than the one before.
      changes += 1;
      await store.changeRecords('', readings.scope, {});
      engine.evaluate(nowMs);
    },
  },
  {
    name: 'Hint when nothing has changed',
    // On a phone four times as slow: 1 ms.
    aim: '0.25 ms',
    run: () => {
      engine.evaluate(nowMs);
    },
  },
] satisfies Benchmark[];
