/*
 * Runs a slow load on fake timers and checks that the offer to try again goes once the page
 * arrives.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toasts } from '../sheets/toast.ts';
import { openWhenLoaded } from './open-when-loaded.ts';

vi.mock('./layer-stack.ts', () => ({ appBackLevels: () => ({ open() {}, remove() {} }) }));

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('a page that comes late takes back the offer to try again', async () => {
  const load = () => new Promise((resolve) => setTimeout(resolve, 12_000, 'late'));
  const opened = openWhenLoaded('late', load, (page) => page);
  await vi.advanceTimersByTimeAsync(11_000);
  expect(toasts.value).toHaveLength(1);
  // At 12.2 s the toast's own 6 s, begun at 10 s, aren't up, so it was dismissed.
  await vi.advanceTimersByTimeAsync(1200);
  expect(toasts.value).toEqual([]);
  expect(await opened).toBe('late');
});
