/*
 * Checks that calls share one load, that a failed load isn't remembered, and when a retry asks for
 * a new start.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loadPart, loadPartAgain } from './load-part.ts';

afterEach(() => vi.unstubAllGlobals());

test('a part is fetched once, and once more after it was lost', async () => {
  const load = vi.fn(async () => 'page');
  load.mockRejectedValueOnce(new Error('lost'));
  await expect(loadPart(load)).rejects.toThrow('lost');
  expect(await Promise.all([loadPart(load), loadPart(load)])).toEqual(['page', 'page']);
  // One call for the lost attempt, and one that both simultaneous callers share.
  expect(load).toHaveBeenCalledTimes(2);
});

test.each([
  { server: 'answers', starts: 1 },
  { server: 'is away', starts: 0 },
])(
  'where a part stays away and the server $server, $starts new start',
  async ({ server, starts }) => {
    // Any settled answer counts as a server that is there, even undefined; only a rejection means
    // it is away.
    vi.stubGlobal('fetch', async () => {
      if (server === 'is away') throw new TypeError('no connection');
    });
    const startAnew = vi.fn();
    const load = () => Promise.reject(new Error('lost'));
    await expect(loadPartAgain(load, startAnew)).rejects.toThrow('lost');
    expect(startAnew).toHaveBeenCalledTimes(starts);
  },
);
