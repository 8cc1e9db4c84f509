/*
 * Checks with fake timers that an alarm further off than its longest timer rings once.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Alarm } from './alarm.ts';

test('an alarm weeks away rings at its time, by a clock that was put forward meanwhile', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 8) });
  onTestFinished(() => {
    vi.useRealTimers();
  });
  const ring = vi.fn();
  new Alarm(ring).set('2026-04-05T07:30');
  vi.advanceTimersByTime(30 * 24 * 60 * 60 * 1000);
  expect(ring).not.toHaveBeenCalled();
  // The pending timer still has its 15 minutes to run: it fires at 7:35, finds 7:30 past and
  // rings.
  vi.setSystemTime(new Date(2026, 3, 5, 7, 20));
  vi.advanceTimersByTime(15 * 60 * 1000);
  expect(ring).toHaveBeenCalledOnce();
});
