/*
 * Runs the browser clipboard against a stubbed navigator, to see that the length limit holds only
 * where the user agent names Android.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { browserClipboard } from './clipboard.ts';

afterEach(() => vi.unstubAllGlobals());

test('a text that Android’s clipboard would drop is not told as copied', async () => {
  const copied: string[] = [];
  const clipboard = { writeText: async (text: string) => copied.push(text) };
  const copyOn = (userAgent: string, length: number) => {
    vi.stubGlobal('navigator', { userAgent, clipboard });
    return browserClipboard.writeText('x'.repeat(length));
  };
  expect(await copyOn('Mozilla/5.0 (Linux; Android 10; K)', 1000)).toBe(true);
  expect(await copyOn('Mozilla/5.0 (Linux; Android 10; K)', 600_000)).toBe(false);
  expect(await copyOn('Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)', 600_000)).toBe(
    true,
  );
  // The refused text never reached the browser: of the two long ones, only the iPhone's is here.
  expect(copied.map(({ length }) => length)).toEqual([1000, 600_000]);
});
