import { expect, test } from 'vitest';
import { loadText } from './load-text.ts';

test('loads', async () => {
  const text = await loadText('en');
  expect(text('cancelAction')).toBe('Cancel');
});
