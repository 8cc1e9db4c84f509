/*
 * Ticks the consent, opens the terms from the sign-in sheet and turns the phone in the middle of
 * them. The place in the text has to survive the new width, and the tick has to survive the
 * reading.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('who signs in can read the terms first, and turn the phone while reading', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-sign-in').tap();
  const box = page.getByTestId('flow-consent');
  // The sheet has to rest, or the forced touch lands where the words were.
  await box.tap({ trial: true });
  await page.getByText('I have read').tap({ position: { x: 30, y: 8 }, force: true });
  await expect.poll(() => box.getAttribute('aria-checked')).toBe('true');

  await page.getByTestId('consent-terms').tap();
  const heading = page.getByRole('heading', { name: 'What is yours' });
  await heading.evaluate((element) => element.scrollIntoView());
  const topOf = async () => (await heading.boundingBox())!.y;
  await expect.poll(topOf).toBeLessThan(20);
  await page.setViewportSize({ width: 844, height: 390 });
  const contents = page.locator('[data-testid^="legal-toc"][aria-current]');
  await expect.poll(() => contents.textContent()).toBe('What is yours');
  // Turning breaks the lines anew, so the heading may end up slightly above or below the top; 40
  // pixels either way are allowed.
  await expect.poll(async () => Math.abs(await topOf())).toBeLessThan(40);

  await page.keyboard.press('Escape');
  // Escape closes only the terms, and the sheet below is still open.
  await expect.poll(() => box.isVisible()).toBe(true);
  expect(await box.getAttribute('aria-checked')).toBe('true');
});
