/*
 * Checks that work held back for the first screen waits, then runs in order.
 */
import { expect, test, vi } from 'vitest';
import { patience } from '#base/patience.fixture.ts';
import { pause } from '#base/pause.ts';
import { afterStart, startIsOver } from './spare-time.ts';

test('what the first screen can do without waits for it, and goes on after a failure', async () => {
  const done: string[] = [];
  afterStart(() => {
    done.push('first');
    throw new Error('lost');
  });
  // This promise never settles, yet "last" still runs, because the queue doesn't wait for results.
  afterStart(() => new Promise(() => done.push('never answered')));
  afterStart(() => done.push('last'));
  await pause(150);
  expect(done).toEqual([]);
  startIsOver();
  await vi.waitFor(() => expect(done).toEqual(['first', 'never answered', 'last']), patience);
});
