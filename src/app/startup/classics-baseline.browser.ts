/*
 * Checks that a failed load isn't kept: the first read rejects with the network's error, and the
 * second fetches anew and finds its text.
 */
import { expect, test, vi } from 'vitest';
import { readClassicsBaseline } from './classics-baseline.ts';

test('the old books are asked for again after their file was lost', async () => {
  // Only one call is made to fail; after it the spy passes calls on to the real fetch.
  vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await expect(readClassicsBaseline('classics/v1/index')).rejects.toThrow('Failed to fetch');
  expect(await readClassicsBaseline('classics/v1/index')).toContain('zhouyi');
});
