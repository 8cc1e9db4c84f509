/*
 * Opens the paper from a card twice, once to the end and once only until it is attached, and goes
 * back each time.
 */
import { expect, test } from 'vitest';
import { castByNumbers } from './cast-by-numbers.ts';
import { openPhone } from './phone.ts';

test('a card unfolds into one paper, and folds back when it is called half-way', async () => {
  const page = await openPhone({ locale: 'en-US' });
  await page.goto('/');
  await castByNumbers(page);

  const read = page.getByTestId('sign-act-读');
  const paper = page.getByTestId('paper-scroll');
  // The second click lands while the first is already opening the paper, and still only one may
  // exist.
  await read.dblclick();
  await paper.getByText('Trend · Tài to Shēng · Forward').waitFor();
  expect(await paper.count()).toBe(1);
  await page.goBack();
  await paper.waitFor({ state: 'detached' });
  expect(await read.evaluate((button) => button === document.activeElement)).toBe(true);

  // Going back straight after attachment, without waiting for the text, catches the unfolding
  // under way.
  await read.tap();
  await paper.waitFor({ state: 'attached' });
  await page.goBack();
  await paper.waitFor({ state: 'detached' });
  await page.getByTestId('full-sign-close').waitFor();
});
