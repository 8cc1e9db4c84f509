/*
 * Casts a card with the network on, then cuts it off and follows one seal from the card to the
 * count, the term's challenge and the calendar.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a sealed action counts for its term and stands in the calendar, without a network too', async () => {
  const page = await openPhone({ timezoneId: 'Asia/Shanghai', serviceWorkers: 'allow' });
  // The offset matches the phone's time zone, so the page's day is November 8, which the calendar
  // is asked for below.
  await page.clock.install({ time: new Date('2026-11-08T10:00:00+08:00') });
  await page.goto('/');
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  await page.getByTestId('sign-face-front').first().waitFor();
  await page.keyboard.press('Escape');
  // The worker must be active before the network goes. The void keeps the registration from being
  // passed out of the page.
  await page.evaluate(async () => void (await navigator.serviceWorker.ready));
  await page.context().setOffline(true);

  const seals = page.getByTestId('me-stat-0');
  await page.getByTestId('tab-item-3').tap();
  // The first seal is set on the card.
  await seals.tap();
  await page.getByRole('checkbox').first().tap();
  await page.keyboard.press('Escape');
  await expect.poll(() => seals.innerText()).toContain('1');

  await page.getByTestId('hall-kept-challenge').tap();
  const status = page.getByTestId('term-challenge-status');
  await expect.poll(() => status.innerText()).toBe('1 of 9 seals');
  await page.goBack();
  await seals.tap();
  await page.getByRole('button', { name: 'November 8, 1 seal' }).waitFor();
  await page.goBack();
  await expect.poll(() => page.getByTestId('seal-yellow-path').count()).toBe(0);
  // A trial checks that the element could be tapped, with nothing over it, but doesn't tap.
  await seals.tap({ trial: true });
});
