/*
 * Checks that the daily draw follows the calendar day and not the user's own day boundary. It
 * keeps a real sign in an in-memory device and asks the engine for its method at two later
 * moments.
 */
import { expect, test } from 'vitest';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { GuidanceEngine, type GuidanceServices } from './guidance-engine.ts';

test("the day's draw is offered again from midnight on, wherever the user's own days begin", async () => {
  const { start, platform } = await memoryDevice();
  const { settings, readings } = await start();
  const natal = { listen() {} } as unknown as GuidanceServices['natal'];
  await settings.putSetting('pillarDayPolicy', 'zi_23');
  const drawn = castingRequest({
    ...{ instantMs: Date.parse('2027-01-31T08:00Z'), methodKind: 'daily' },
    ...{ anchorDate: '2027-01-31', homeTimezone: 'UTC' },
  });
  await readings.current.restoreSignEntry(SignEngine.compute(drawn));
  const engine = new GuidanceEngine({ settings, readings, platform, natal });
  // At 23:30 the morning's draw still counts, so another method is offered; at 06:30 the next day
  // the draw is open again.
  const methods = ['2027-01-31T23:30Z', '2027-02-01T06:30Z'].map(
    (at) => engine.evaluate(Date.parse(at)).choice.method,
  );
  expect(methods).toEqual(['text', 'daily']);
});
