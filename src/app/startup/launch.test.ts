/*
 * Checks how a Launch treats failing and held steps, with its progress report and the console as
 * witnesses. A launch is built afresh for each test, while the spy on console.warn is shared and
 * emptied in between.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pause } from '#base/pause.ts';
import type { Platform } from '#platform/platform.ts';
import { Launch, type StartupFault } from './launch.ts';
import { StartupProgress } from './startup-progress.ts';

/**
 * Clearing after a test forgets the calls but keeps the empty implementation, so the console stays
 * quiet throughout.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
afterEach(() => warn.mockClear());

/**
 * The platform can be empty because these steps never touch it. Without a fault the key is left
 * out, and Launch falls back to one that does nothing.
 */
const launchWith = (faultAt?: StartupFault) =>
  new Launch({
    platform: {} as Platform,
    zone: 'global',
    progress: new StartupProgress(),
    firstPage: Promise.resolve(),
    ...(faultAt && { faultAt }),
  });

/**
 * A function, so that each rejection arises only when a step runs it and can catch it.
 */
const fail = () => Promise.reject(new Error('broken'));

test('only a step that the app needs ends the start', async () => {
  const launch = launchWith();
  launch.start('beside', fail);
  expect(await launch.attempt('guarded', 'touchpoints init failed: ', fail)).toBeUndefined();
  expect(await launch.attempt('quiet', '', fail)).toBeUndefined();
  await expect(launch.stage('photos', fail)).rejects.toThrow('broken');
  // The steps called beside and quiet also failed, but with empty words, which drops the error
  // unlogged.
  expect(warn.mock.calls).toEqual([['touchpoints init failed: Error: broken']]);
  // Only stage() adds a run to the progress, so the other three failures leave no trace in the
  // report.
  expect(launch.progress.runs.map(({ stage, status }) => [stage, status])).toEqual([
    ['photos', 'failed'],
  ]);
});

test('a stage that is held counts as running', async () => {
  const reached = vi.fn();
  let letGo = () => {};
  const held = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  const launch = launchWith((step) => (step === 'account' ? held : undefined));
  const running = launch.stage('account', reached);
  // Gives the work time to begin, without which the next check would prove nothing.
  await pause();
  expect(reached).not.toHaveBeenCalled();
  // The run begins before the fault is awaited, so a held stage is already in the report.
  expect(JSON.parse(launch.progress.reportJson)).toMatchObject({
    status: 'waiting',
    stages: [{ id: 'account', status: 'running' }],
  });
  letGo();
  await running;
  expect(reached).toHaveBeenCalled();
});
