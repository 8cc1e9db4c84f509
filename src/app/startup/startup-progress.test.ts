/*
 * Checks what the start-up report tells, and what it must not. Errors carry the word private
 * wherever text could leak, and the summaries are compared whole, so that any leak fails. The
 * stage tests drive StartupProgress directly and through runStartupStage, then read the report and
 * the stage that a notice would name.
 */
import { expect, test } from 'vitest';
import { startupFailureSummary } from '#base/startup-failure.ts';
import { StoreError } from '#platform/store-error.ts';
import { coldStartBucket } from './cold-start.ts';
import { runStartupStage, StartupProgress, startupNoticeStage } from './startup-progress.ts';

/**
 * An error with any name and code, to try those that the summary does not know.
 */
const named = (name: string, code?: unknown) => Object.assign(new Error('private'), { name, code });

// An unknown code in words becomes 'redacted', a number is left out. A name with brackets or of 65
// characters gives way to plain Error, as do values that are no errors.
test.each([
  [new TypeError('private'), { type: 'TypeError' }],
  [
    new StoreError('database', 'unavailable', 'private'),
    { type: 'StoreError', code: 'unavailable' },
  ],
  [named('ChannelError', 'private'), { type: 'ChannelError', code: 'redacted' }],
  [named('SignError', 40004), { type: 'SignError' }],
  [named('List<private>'), { type: 'Error' }],
  [named('a'.repeat(65)), { type: 'Error' }],
  ['private', { type: 'Error' }],
  [undefined, { type: 'Error' }],
])('an error is told by type and known code alone: %s', (error, summary) => {
  expect(startupFailureSummary(error)).toEqual(summary);
});

test('the report follows the start, and a failed stage ends it', async () => {
  let nowMs = 100;
  const progress = new StartupProgress(() => nowMs);
  // No stage has begun, which counts as waiting. Compared as text, this also fixes the order of
  // the keys and that an undefined error is left out.
  expect(progress.reportJson).toBe('{"version":1,"fatal":false,"status":"waiting","stages":[]}');

  await runStartupStage('preferences', progress, () => {
    // The clock goes from 100 to 112.7, and the elapsed time is rounded down to 12.
    nowMs += 12.7;
  });
  expect(JSON.parse(progress.reportJson).status).toBe('completed');

  const running = progress.begin('database');
  // One running stage is enough to turn a completed report back to waiting.
  expect(JSON.parse(progress.reportJson).status).toBe('waiting');
  expect(startupNoticeStage(progress)).toBe('database');
  running.complete();

  const failure = new StoreError('files', 'unavailable', 'private');
  const failing = runStartupStage('installation', progress, () => Promise.reject(failure));
  await expect(failing).rejects.toBe(failure);
  // The run has already failed, so this late completion must change nothing.
  progress.runs.at(-1)?.complete();
  // The failed stage alone leaves fatal at false; this call sets it.
  progress.recordFailure(failure);

  const error = '{"type":"StoreError","code":"unavailable"}';
  expect(progress.reportJson).toBe(
    `{"version":1,"fatal":true,"status":"failed","stages":[${[
      '{"id":"preferences","status":"completed","elapsedMs":12}',
      '{"id":"database","status":"completed","elapsedMs":0}',
      `{"id":"installation","status":"failed","elapsedMs":0,"error":${error}}`,
    ]}],"error":${error}}`,
  );
  expect(startupNoticeStage(progress)).toBe('installation');
});

// No run is at work here, so the error is kept on the progress alone and the completed stage stays
// completed. With none failed or running, the notice falls back to the last.
test('a failure between two stages fails the start, and names the last stage', async () => {
  const progress = new StartupProgress();
  await runStartupStage('preferences', progress, () => {});
  progress.recordFailure(new RangeError());
  expect(JSON.parse(progress.reportJson)).toMatchObject({
    status: 'failed',
    stages: [{ id: 'preferences', status: 'completed' }],
    error: { type: 'RangeError' },
  });
  expect(startupNoticeStage(progress)).toBe('preferences');
});

// Lower bounds belong to their bucket: 500 opens the second one, while 499.9 is not rounded up
// into it.
test.each([
  [499.9, 'lt500'],
  [500, '500_999'],
  [1999, '1000_1999'],
  [2000, '2000_4999'],
  [19_999, '10000_19999'],
  [20_000, 'ge20000'],
])('a cold start of %d ms falls into %s', (elapsedMs, bucket) => {
  expect(coldStartBucket(elapsedMs)).toBe(bucket);
});
