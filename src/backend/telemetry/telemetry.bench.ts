/*
 * Times the noting of one event by the logger and the writing of a queue of 2,000 events. Both
 * work on preferences held in memory and the logger's sink does nothing, so the figures leave out
 * disk and network. Queue and logger are built once, when the module loads, and shared by the
 * runs.
 */
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { EventQueue } from './event-queue.ts';
import { TelemetryLogger } from './telemetry-logger.ts';
import { noVendorSink } from './telemetry-sink.ts';

const queue = new EventQueue(memoryPreferences());
for (let id = 0; id < 2000; id++)
  queue.add({
    name: 'sign_view',
    atMs: id,
    accountId: null,
    text: `{"id":"${id}","name":"sign_view","ts":${id},"props":{"source":"home","face":"front"}}`,
    context: '{"os":"android","osMajor":14,"installSource":"browser","gms":false}',
  });

const logger = new TelemetryLogger({
  preferences: memoryPreferences(),
  device: {
    clock: { now: () => Date.now() },
    zone: { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => '' },
  },
  sink: noVendorSink,
  isAllowed: true,
});
// Awaited so that the sink is ready before the first run: an admitted event then goes straight to
// logEvent instead of waiting for its turn to be handed over.
await logger.applyCollectionSettings();

export default [
  {
    name: 'Note an event',
    // On a phone four times as slow: 0.1 ms.
    aim: '25 µs',
    run: () => logger.log('draw_sign', { entry: 'home', cast_method: 'time', first: true }),
  },
  {
    name: 'Write a queue of 2,000 events',
    // On a phone four times as slow: 10 ms.
    aim: '2.5 ms',
    run: () => void queue.store(),
  },
] satisfies Benchmark[];
