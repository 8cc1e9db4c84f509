/*
 * Folds a phone that lies on its side and checks when the clock face appears, what it covers and
 * when it yields. Time is the page's own and is moved by hand, so idle minutes pass at once and
 * every test begins at a known hour. The posture is set through the browser's developer protocol
 * and can change while the page is open. Tests get both the page and the hand that folds it from
 * one helper.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

/** A phone on its side, with a hand that folds it. */
async function openFoldingPhone(time = '15:40') {
  const page = await openPhone({
    viewport: { width: 844, height: 390 },
    timezoneId: 'Asia/Shanghai',
  });
  // Has to come before the page is opened, so that its timers start on this clock. The offset of
  // eight hours fits the phone's zone, so 15:40 is also what the phone shows.
  await page.clock.install({ time: new Date(`2026-03-25T${time}:00+08:00`) });
  const devtools = await page.context().newCDPSession(page);
  const hold = (type: 'folded' | 'continuous') =>
    devtools.send('Emulation.setDevicePostureOverride', { posture: { type } });
  await page.goto('/');
  await page.getByTestId('home-action').waitFor();
  return { page, hold };
}

const faceOf = (page: Page) => page.getByTestId('lianpan-surface');

const standbyRow = (page: Page) => page.getByTestId('settings-standby');

/**
 * Waits for a row that is there on any phone; the standby row would not do, as it is missing until
 * the phone has been folded.
 */
async function openSettings(page: Page): Promise<void> {
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-skin').waitFor();
}

test('a half-folded phone is a clock, with the home screen a tap away', async () => {
  const { page, hold } = await openFoldingPhone();
  await hold('folded');
  await page.getByTestId('chen-wheel-live').getByText('戊戌').waitFor();
  // The home screen stays visible under the clock but is inert, so it can be seen and not yet
  // used.
  expect(await page.getByTestId('home-action').isVisible()).toBe(true);
  expect(await page.locator('[inert]').getByTestId('home-action').count()).toBe(1);

  // A quick pair of taps, the second where the home screen has a button. A clock can only be stopped
  // at a time still to come.
  const button = (await page.getByTestId('home-action').boundingBox())!;
  // Asks the page for the time, as the test's own clock runs apart from it. While the page's clock
  // stands still no timer fires between the two taps, however slow the machine is.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60_000);
  for (let taps = 0; taps < 2; taps++) await page.touchscreen.tap(button.x + 20, button.y + 20);
  await page.clock.resume();
  await faceOf(page).waitFor({ state: 'detached' });
  expect(await page.locator('[inert]').getByTestId('home-action').count()).toBe(0);
  // The first tap removes the clock. The second falls on the button underneath and must not cast a
  // card.
  expect(await page.getByTestId('full-sign-close').count()).toBe(0);
  // The key between the two waits starts the idle time again. Eleven seconds after the taps, but
  // only 5.5 after the key, there is no clock yet; 5 seconds later, at 10.5 after the key, it is
  // back.
  await page.clock.fastForward(5500);
  await page.keyboard.press('Tab');
  await page.clock.fastForward(5500);
  expect(await faceOf(page).count()).toBe(0);
  await page.clock.fastForward(5000);
  await faceOf(page).waitFor();

  await page.getByTestId('lianpan-open-switcher').tap();
  expect(await page.getByRole('radio').count()).toBe(5);
  await page.getByTestId('lianpan-select-thread-book').tap();
  await page.getByText('Month 2 · Section 8').waitFor();
  // The switcher's own step back would call the reload off.
  await expect.poll(() => page.evaluate(() => history.state?.tessavelDepth)).toBeFalsy();
  await page.reload();
  await page.getByText('Month 2 · Section 8').waitFor();

  // With the minute that follows this makes half an hour: the warning comes at 29 minutes and the
  // end at 30.
  await page.clock.fastForward(29 * 60_000);
  await page.getByText('Display wake ends in 60 seconds').first().waitFor();
  await page.clock.fastForward(60_000);
  await page.getByText('Display wake ended').first().waitFor();
  await hold('continuous');
  await faceOf(page).waitFor({ state: 'detached' });
});

test('no clock lies over a sign, another tab or a page, and only phones that fold have its settings', async () => {
  const { page, hold } = await openFoldingPhone();
  await openSettings(page);
  expect(await standbyRow(page).count()).toBe(0);
  await hold('folded');
  await standbyRow(page).waitFor();
  expect(await faceOf(page).count()).toBe(0);
  // The row stays when the phone is flat again. Having been folded once is enough, which the tap
  // that follows relies on.
  await hold('continuous');
  await standbyRow(page).tap();
  await page.getByTestId('standby-desk-sundial').tap();
  await page.goBack();
  await page.getByText('Sundial').first().waitFor();

  // The sundial chosen before has to be there after a fresh start, so the choice was stored.
  await page.reload();
  await hold('folded');
  await page.getByTestId('sundial-live').waitFor();
  await faceOf(page).tap();
  await faceOf(page).waitFor({ state: 'detached' });
  await page.getByTestId('home-plate').press('Enter');
  await page.getByTestId('full-sign-close').waitFor();
  // Far longer than the idle time after which the clock returns over the bare home screen. The
  // open card keeps it away.
  await page.clock.fastForward(60_000);
  expect(await faceOf(page).count()).toBe(0);
});

test('at midnight the book is open at the image of the sign of the day', async () => {
  const { page, hold } = await openFoldingPhone('23:20');
  await page.getByTestId('method-glyph-daily').tap();
  await page.getByTestId('home-cast-pill').press('Enter');
  const card = page.getByRole('heading', { name: /^Card \d+/ });
  // Takes the number out of the heading, so "Card 11" gives "11". The sign differs from day to
  // day, and the book has to show the image of this very one.
  const [, hexagram] = (await card.first().textContent())!.match(/Card (\d+)/)!;
  await page.getByTestId('full-sign-close').press('Enter');
  await page.getByTestId('full-sign-close').waitFor({ state: 'detached' });
  await hold('folded');
  await page.getByTestId('lianpan-open-switcher').tap();
  await page.getByTestId('lianpan-select-thread-book').tap();
  await page.getByText(`Image of hexagram ${hexagram}`).first().waitFor();
});
