/*
 * Runs the wake lock against a made-up page state and made-up holds, on timers that move only when
 * a test advances them. A test says what it wishes, lets holds come and go, then asks whether one
 * is still unreleased.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import type { LifecycleState } from './lifecycle.ts';
import { wakeLockBy } from './wake-lock.ts';

class Hold extends EventTarget {
  isReleased = false;
  async release() {
    this.isReleased = true;
    this.dispatchEvent(new Event('release'));
  }
}

function openScreen() {
  const state = new ValueNotifier<LifecycleState>('resumed');
  const holds: Hold[] = [];
  const request = vi.fn(async () => {
    // Refuses as a browser does for a hidden page, so a request made too early lands in the lock's
    // catch.
    if (state.value === 'paused') throw new Error('NotAllowed');
    const hold = new Hold();
    holds.push(hold);
    return hold;
  });
  // Looks at all holds ever given, so an older one left unreleased would show too.
  const isOn = () => holds.some(({ isReleased }) => !isReleased);
  return { state, holds, request, isOn, lock: wakeLockBy(request, { state }) };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the screen is held again after the page was hidden, and when the browser let go by itself', async () => {
  const { state, holds, isOn, lock } = openScreen();
  lock.keepScreenOn(true);
  await vi.advanceTimersByTimeAsync(0);
  expect(isOn()).toBe(true);

  state.value = 'paused';
  await holds[0]!.release();
  // The retry after 5000 ms finds the page paused and sets no further timer; only the change of
  // state asks again.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(isOn()).toBe(false);
  state.value = 'resumed';
  await vi.advanceTimersByTimeAsync(0);
  expect(isOn()).toBe(true);

  await holds.at(-1)!.release();
  await vi.advanceTimersByTimeAsync(5000);
  expect(isOn()).toBe(true);
});

test('a hold that comes when it is no longer wanted is let go', async () => {
  const { isOn, lock, request } = openScreen();
  lock.keepScreenOn(true);
  lock.keepScreenOn(false);
  // The request was already under way when the wish ended, so its hold arrives unwanted and is
  // released at once.
  await vi.advanceTimersByTimeAsync(60_000);
  expect([request.mock.calls.length, isOn()]).toEqual([1, false]);
});
