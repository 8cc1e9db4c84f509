import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('the built app starts', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByText('Tessavel').waitFor();
  expect(await page.title()).toBe('Tessavel');
});
