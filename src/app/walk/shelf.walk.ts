/*
 * Removes slips from the shelf by a long touch, and follows the shelf from examples to a guest's
 * own sign to nothing. Slips are counted again and again until the number fits, as they come and
 * go with some delay.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

/** A finger rests on the slip until it has gone. */
async function washAway(page: Page, place: number): Promise<void> {
  const slips = page.locator('[data-slip]');
  const count = await slips.count();
  const box = (await slips.nth(place).boundingBox())!;
  const devtools = await page.context().newCDPSession(page);
  // The middle of the slip: one that begins at x 20 and is 100 wide is touched at x 70.
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
  // A tap would lift the finger at once, so the touch is sent through the devtools and stays down
  // until the count has dropped.
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await expect.poll(() => slips.count()).toBe(count - 1);
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('a guest’s own signs take the place of the examples, and the last one leaves an invitation', async () => {
  const page = await openPhone();
  await page.goto('/');
  const slips = page.locator('[data-slip]');
  const shelf = page.getByTestId('tab-item-1');
  await shelf.tap();
  await expect.poll(() => slips.count()).toBe(3);
  await washAway(page, 0);

  await page.getByTestId('tab-item-0').tap();
  await page.getByRole('button', { name: 'Cast', exact: true }).tap();
  await page.getByTestId('sign-face-front').first().waitFor();
  await page.keyboard.press('Escape');
  await page.getByTestId('tab-badge-1').and(page.locator('[data-shown]')).waitFor();
  await shelf.tap();
  // Two examples were left after the first was washed away, so a count of one means that both gave
  // way to the new sign.
  await expect.poll(() => slips.count()).toBe(1);

  await washAway(page, 0);
  await page.getByTestId('shelf-empty').waitFor();
  // The reload shows that the examples don't return once the shelf has been emptied.
  await page.reload();
  await shelf.tap();
  await page.getByTestId('shelf-empty').waitFor();
});
