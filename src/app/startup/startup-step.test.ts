/*
 * Checks how runSteps orders, guards, holds and skips the steps of a launch. The tests run on fake
 * timers, so a step's delay passes only when a test moves the clock. Each launch is built by
 * launchWith around a real StartupProgress and an empty platform, so the steps must not reach for
 * the platform. Console warnings go to one silent spy, whose calls are part of what is checked.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import { GuestAccount } from '#services/account.ts';
import { laterServices } from './later-services.ts';
import { Launch, type StartupFault } from './launch.ts';
import { StartupProgress } from './startup-progress.ts';
import { runSteps, type StartupStep } from './startup-step.ts';

/**
 * One spy serves the whole file. mockClear forgets its calls but keeps it silent, so a test can
 * compare the full list of warnings with its own.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  warn.mockClear();
});

/**
 * The options are spread last, so a given zone replaces 'global'.
 */
function launchWith(options: { zone?: ServiceZone; faultAt?: StartupFault } = {}): Launch {
  return new Launch({
    platform: {} as Platform,
    zone: 'global',
    progress: new StartupProgress(),
    later: laterServices,
    createAccount: () => new GuestAccount(),
    ...options,
  });
}

/**
 * The end callback runs just after the timer fires, so whatever it records is there once the clock
 * has been moved that far.
 */
const afterMs = (delayMs: number, end: () => void = () => {}) =>
  new Promise<void>((resolve) => setTimeout(resolve, delayMs)).then(end);

test('steps wait for the awaited ones before them, and not for those that were only started', async () => {
  const done: string[] = [];
  const steps: StartupStep[] = [
    { stage: 'preferences', how: 'await', run: () => afterMs(50, () => done.push('slow')) },
    { name: 'sound', how: 'start', run: () => afterMs(500, () => done.push('started')) },
    { name: 'hanging', how: 'start', run: () => new Promise(() => {}) },
    { name: 'next', how: 'await', run: () => done.push('next') },
  ];
  // Not awaited yet, because the first step can't end until the clock moves. At 49 ms the slow
  // step is one short of its 50, so neither it nor the step after it has left a mark.
  const running = runSteps(steps, launchWith());
  await vi.advanceTimersByTimeAsync(49);
  expect(done).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  await running;
  expect(done).toEqual(['slow', 'next']);
});

// The guard decides: with words the failure is logged after them, with an empty string it is
// dropped, and with none at all it is thrown again if the step is awaited. So 'photos' ends the
// run and 'ready' is never begun.
test('only a step that the app needs ends the start', async () => {
  const fail = () => Promise.reject(new Error('broken'));
  const reached = vi.fn();
  const steps: StartupStep[] = [
    { name: 'guarded', how: 'await', guard: 'touchpoints init failed: ', run: fail },
    { name: 'quiet', how: 'await', guard: '', run: fail },
    { name: 'started', how: 'start', run: fail },
    { name: 'after', how: 'await', run: reached },
    { stage: 'photos', how: 'await', run: fail },
    { stage: 'ready', how: 'await', run: () => expect.unreachable() },
  ];
  const launch = launchWith();
  await expect(runSteps(steps, launch)).rejects.toThrow('broken');
  expect(reached).toHaveBeenCalled();
  expect(warn.mock.calls).toEqual([['touchpoints init failed: Error: broken']]);
  expect(launch.progress.runs.map(({ stage, status }) => [stage, status])).toEqual([
    ['photos', 'failed'],
  ]);
});

test('a stage that is held counts as running, and the China zone leaves out what is not for it', async () => {
  const reached = vi.fn();
  // The promise hands over its resolve function at once, so letGo is the real one before the
  // launch is made.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  const launch = launchWith({
    zone: 'cn',
    faultAt: (step) => (step === 'account' ? held : undefined),
  });
  const running = runSteps(
    [
      { name: 'elsewhere', how: 'await', outsideChina: true, run: () => expect.unreachable() },
      { stage: 'account', how: 'await', run: reached },
    ],
    launch,
  );
  await vi.advanceTimersByTimeAsync(20_000);
  expect(reached).not.toHaveBeenCalled();
  expect(JSON.parse(launch.progress.reportJson)).toMatchObject({
    status: 'waiting',
    stages: [{ id: 'account', status: 'running' }],
  });
  // Twenty seconds of waiting have not begun the work; only this release does.
  letGo();
  await running;
  expect(reached).toHaveBeenCalled();
});
