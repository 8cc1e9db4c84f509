/*
 * Checks that a worker whose script can't be loaded makes the call fail instead of leaving it
 * pending.
 */
import { expect, test } from 'vitest';
import { withWorker } from './with-worker.ts';

test('nobody waits for a worker that can not start', async () => {
  const worker = new Worker('/nowhere.js', { type: 'module' });
  const asked = withWorker<{ answer(): number }, number>(worker, ({ answer }) => answer());
  await expect(asked).rejects.toThrow();
});
