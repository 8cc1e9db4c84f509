/*
 * Walks a phone page through the wallpaper settings and checks two things: the sizes and names of
 * the pictures that are saved, and that a dated picture follows the calendar after a long absence.
 * Both tests reach the wallpapers by the same taps; the second also installs a fixed clock before
 * the first page is loaded.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

async function openWallpapers(page: Page): Promise<void> {
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-wallpaper').tap();
}

test('a wallpaper is chosen in the settings, and both its pictures are saved', async () => {
  const page = await openPhone();
  await openWallpapers(page);
  await page.getByTestId('wallpaper-thumb-B-1').tap();
  await page.getByTestId('wallpaper-skin-paper').tap();
  await page.getByTestId('wallpaper-frame').locator('canvas:not([hidden])').waitFor();

  const names: string[] = [];
  const sizes: number[][] = [];
  // Listens before the save is tapped, so that neither download slips by. Reading the file takes a
  // moment, which is why the sizes are polled below.
  page.on('download', async (download) => {
    const png = await readFile(await download.path());
    names.push(download.suggestedFilename());
    // A PNG keeps its width at byte 16 and its height at byte 20, both as big-endian 32-bit
    // numbers.
    sizes.push([png.readUInt32BE(16), png.readUInt32BE(20)]);
  });
  await page.getByTestId('wallpaper-save').tap();
  await page.getByText('Both pictures saved').waitFor();
  await expect
    .poll(() => sizes)
    .toEqual([
      [1440, 3200],
      [1440, 3200],
    ]);
  // The downloads may finish in either order; sorted backwards, `lock` comes before `home`.
  const [lock, home] = names.sort().reverse();
  expect(lock).toMatch(/^tessavel-b-b\d\d-lock\.png$/);
  expect(home).toBe(lock!.replace('lock', 'home'));

  await page.getByTestId('wallpaper-close').tap();
  await page.getByTestId('wallpaper-mine').tap();
  await page.getByTestId('birth-sky-years').waitFor();
});

const hidePage = (page: Page, isHidden: boolean) =>
  page.evaluate((hidden) => {
    // Has to be configurable, because the second call defines the property again.
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden });
    document.dispatchEvent(new Event('visibilitychange'));
  }, isHidden);

test('a wallpaper of the present that was left open two days ago is of today again', async () => {
  const page = await openPhone({ timezoneId: 'Asia/Shanghai' });
  await page.clock.install({ time: new Date('2027-01-04T12:00:00+08:00') });
  await openWallpapers(page);
  await page.getByTestId('wallpaper-thumb-H-0').tap();
  await page.getByRole('img', { name: 'January 4' }).first().waitFor();
  await hidePage(page, true);
  // Moves the date on by 45 hours without firing timers, while the page counts as hidden.
  await page.clock.setSystemTime(new Date('2027-01-06T09:00:00+08:00'));
  await hidePage(page, false);
  await page.getByRole('img', { name: 'January 6' }).first().waitFor();
  expect(await page.getByRole('img', { name: 'January 4' }).count()).toBe(0);
});
