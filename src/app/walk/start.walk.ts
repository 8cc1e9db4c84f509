import { expect, test } from 'vitest';
import { openPhone, openPhoneWithoutSiteData } from './phone.ts';

test('the built app starts', async () => {
  const page = await openPhone();
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  await page.goto('/');
  await page.getByRole('navigation').waitFor();
  expect(errors).toEqual([]);
});

test('the first frame is in the skin of the last time, however slow the network', async () => {
  const page = await openPhone();
  await page.route('**/assets/**', () => {});
  await page.addInitScript(() => localStorage.setItem('tessavel_startup_skin', 'paper'));
  await page.goto('/', { waitUntil: 'commit' });
  const ring = page.locator('.startup-ring');
  await ring.waitFor();
  const background = () => getComputedStyle(document.documentElement).backgroundColor;
  expect(await page.evaluate(background)).toBe('rgb(243, 236, 224)');
});

test('without site data people read why the app does not start', async () => {
  const page = await openPhoneWithoutSiteData();
  await page.goto('/');
  await page.getByText('Startup failed').waitFor();
  expect(
    await page.evaluate(() => {
      try {
        return localStorage.length;
      } catch {
        return 'blocked';
      }
    }),
  ).toBe('blocked');
});
