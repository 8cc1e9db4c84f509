/*
 * Drives the restart rule with a clock and a lifecycle set by hand.
 */
import { expect, test } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import type { LifecycleState } from './lifecycle.ts';
import { startAnewInFront } from './start-anew.ts';

test('an app that lost something starts anew in front, and a second time only when people return', () => {
  const state = new ValueNotifier<LifecycleState>('paused');
  let nowMs = 1_000_000;
  let lastMs = 0;
  let starts = 0;
  const restart = () => {
    starts += 1;
  };
  const write = (atMs: number) => {
    lastMs = atMs;
  };
  const lose = () =>
    startAnewInFront({ state, restart }, { nowMs: () => nowMs, read: () => lastMs, write });
  lose();
  expect(starts).toBe(0);
  state.value = 'resumed';
  expect(starts).toBe(1);

  // 59 seconds are below the limit of 60, so even in front it waits for the next return.
  nowMs += 59_000;
  lose();
  expect(starts).toBe(1);
  state.value = 'paused';
  state.value = 'resumed';
  expect(starts).toBe(2);

  // Now 61 seconds have passed since the second start, which stored its own time, so it restarts
  // at once.
  nowMs += 61_000;
  lose();
  expect(starts).toBe(3);
});
