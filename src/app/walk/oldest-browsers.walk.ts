/*
 * Walks one page through a card, its note, its reading, the settings and a day page while the
 * functions that the oldest browsers lack are deleted. Errors that nothing caught are gathered on
 * the way, and the list must still be empty at the end.
 */
import { expect, test } from 'vitest';
import { forgetNewFunctions } from './oldest-browsers.ts';
import { openPhone, runFirst } from './phone.ts';

test('the app does without newer functions', async () => {
  const page = await openPhone();
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  // This has to precede the first goto, because init scripts and routes act only on what loads
  // after them.
  await runFirst(page, forgetNewFunctions());
  await page.goto('/');
  await page.getByTestId('home-action').tap();
  await page.getByTestId('sign-act-记').tap();
  await page.getByTestId('sign-note-field').fill('Spring');
  await page.getByTestId('sign-note-field').press('Enter');
  await page.getByTestId('sign-note-area').and(page.getByLabel('Spring')).waitFor();
  await page.getByTestId('sign-act-读').tap();
  await page.getByTestId('paper-scroll').waitFor();
  await page.getByTestId('paper-back').tap();
  await page.getByTestId('full-sign-close').tap();
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-skin').waitFor();
  await page.goto('/day/2026-03-20');
  await page.getByRole('heading', { name: 'March 20, 2026' }).waitFor();
  expect(errors).toEqual([]);
});
