import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

const permissions = ['clipboard-read', 'clipboard-write'];

async function openBackupPage(page: Page): Promise<void> {
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-backup').tap();
  await page.getByTestId('backup-export').waitFor();
}

test('a backup copied on one phone brings its readings to another', async () => {
  const from = await openPhone({ permissions });
  await from.goto('/');
  await from.getByTestId('method-glyph-text').tap();
  await from.getByTestId('text-question').fill('Shall we go?');
  await from.getByTestId('home-cast-pill').tap();
  await from.getByTestId('full-sign-close').tap();
  await openBackupPage(from);
  await from.getByTestId('backup-export').tap();
  await from.getByText('Backup copied to the clipboard').first().waitFor();
  const text = await from.evaluate(() => navigator.clipboard.readText());
  expect(text).toContain('Shall we go?');

  const to = await openPhone();
  await to.goto('/');
  await openBackupPage(to);
  await to.getByTestId('backup-import').tap();
  const field = to.getByTestId('backup-import-field');
  await field.fill(text.slice(0, -9));
  await to.getByTestId('backup-import-go').tap();
  await to.getByText('Nothing was imported.').waitFor();
  await field.fill(text);
  await to.getByTestId('backup-import-go').tap();
  await to.getByTestId('backup-use-backup').tap();
  await to.getByText('Imported', { exact: true }).first().waitFor();
  for (const _ of ['backup', 'settings']) await to.goBack();
  await to.getByTestId('tab-item-1').tap();
  await expect.poll(() => to.locator('[data-slip]').count()).toBe(1);
});

test('a backup that the clipboard doesn’t take travels as a file', async () => {
  const from = await openPhone();
  await from.addInitScript(() => {
    navigator.clipboard.write = () => Promise.reject(new Error('too long'));
  });
  await from.goto('/');
  await from.getByTestId('home-action').first().tap();
  await from.getByTestId('full-sign-close').tap();
  await openBackupPage(from);
  const saving = from.waitForEvent('download');
  await from.getByTestId('backup-export').tap();
  const file = await (await saving).path();
  await from.getByText('Backup saved as a file').first().waitFor();

  const to = await openPhone();
  await to.goto('/');
  await openBackupPage(to);
  await to.getByTestId('backup-import').tap();
  const choosing = to.waitForEvent('filechooser');
  await to.getByTestId('backup-choose-file').tap();
  await (await choosing).setFiles(file);
  await expect.poll(() => to.getByTestId('backup-import-field').inputValue()).toContain('tessavel');
  await to.getByTestId('backup-import-go').tap();
  await to.getByTestId('backup-use-backup').tap();
  await to.getByText('Imported', { exact: true }).first().waitFor();
});
