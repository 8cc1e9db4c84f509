import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a wallpaper is chosen in the settings, and both its pictures are saved', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-wallpaper').tap();
  await page.getByTestId('wallpaper-thumb-B-1').tap();
  await page.getByTestId('wallpaper-skin-paper').tap();
  await page.getByTestId('wallpaper-frame').locator('canvas:not([hidden])').waitFor();

  const names: string[] = [];
  const sizes: number[][] = [];
  page.on('download', async (download) => {
    const png = await readFile(await download.path());
    names.push(download.suggestedFilename());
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
  const [lock, home] = names.sort().reverse();
  expect(lock).toMatch(/^tessavel-b-b\d\d-lock\.png$/);
  expect(home).toBe(lock!.replace('lock', 'home'));

  await page.getByTestId('wallpaper-close').tap();
  await page.getByTestId('wallpaper-mine').tap();
  await page.getByTestId('birth-sky-years').waitFor();
});
