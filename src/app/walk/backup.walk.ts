/*
 * Carries readings from one phone to another by way of a backup, and erases them for good on a
 * third. The first two tests each open two separate phones, so a reading can reach the second one
 * only inside the copied text or the saved file. The last test uses a browser whose folder lies on
 * disk, and searches its raw files for a word before and after the erasure. The three share one
 * helper for the way to the backup page; it starts at the tab bar, so an open card has to be
 * closed first.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { introducedScript } from '../../../tools/run/introduced.ts';
import { openPhone, openPhoneWithFiles } from './phone.ts';
import { signInByMail } from './sign-in.ts';

/**
 * The export writes to the clipboard and the test reads it back, so the sending phone needs both
 * rights. The receiving one gets the text through a field and needs neither.
 */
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
  // Copying is asynchronous. Without this wait the clipboard could be read before the backup is in
  // it.
  await from.getByText('Backup copied to the clipboard').first().waitFor();
  const text = await from.evaluate(() => navigator.clipboard.readText());
  expect(text).toContain('Shall we go?');

  const to = await openPhone();
  await to.goto('/');
  await openBackupPage(to);
  await to.getByTestId('backup-import').tap();
  const field = to.getByTestId('backup-import-field');
  // Drops the last nine characters, as if the text had been cut off on its way. Such a text has to
  // be refused as a whole, not imported as far as it goes.
  await field.fill(text.slice(0, -9));
  await to.getByTestId('backup-import-go').tap();
  await to.getByText('Nothing was imported.').waitFor();
  // Filling replaces what is in the field, so the whole text can follow the refused one without
  // leaving the page.
  await field.fill(text);
  await to.getByTestId('backup-import-go').tap();
  await to.getByTestId('backup-use-backup').tap();
  await to.getByText('Imported', { exact: true }).first().waitFor();
  // One step back for each page that was opened on the way; the words only name the steps. After
  // them the tab bar can be tapped again.
  for (const _ of ['backup', 'settings']) await to.goBack();
  await to.getByTestId('tab-item-1').tap();
  // Exactly one slip: the refused text has left none, and the accepted one hasn't come in twice.
  await expect.poll(() => to.locator('[data-slip]').count()).toBe(1);
});

test('a backup that the clipboard doesn’t take travels as a file', async () => {
  const from = await openPhone();
  // Has to be registered before the page is opened, as such scripts run ahead of the page's own.
  // The rejected write is what sends the export down its other path, to a file.
  await from.addInitScript(() => {
    navigator.clipboard.write = () => Promise.reject(new Error('too long'));
  });
  await from.goto('/');
  await from.getByTestId('home-action').first().tap();
  await from.getByTestId('full-sign-close').tap();
  await openBackupPage(from);
  // Starts to listen before the tap and is awaited only after it, since a download that begins at
  // once would otherwise be missed.
  const saving = from.waitForEvent('download');
  await from.getByTestId('backup-export').tap();
  const file = await (await saving).path();
  await from.getByText('Backup saved as a file').first().waitFor();

  const to = await openPhone();
  await to.goto('/');
  await openBackupPage(to);
  await to.getByTestId('backup-import').tap();
  // Listens before the tap, as with the download. The file is then handed over without a dialog of
  // the system.
  const choosing = to.waitForEvent('filechooser');
  await to.getByTestId('backup-choose-file').tap();
  await (await choosing).setFiles(file);
  // The chosen file is read into the same field that takes pasted text, and that takes a moment. A
  // tap on the import button before then could find the field empty.
  await expect.poll(() => to.getByTestId('backup-import-field').inputValue()).toContain('tessavel');
  await to.getByTestId('backup-import-go').tap();
  await to.getByTestId('backup-use-backup').tap();
  await to.getByText('Imported', { exact: true }).first().waitFor();
});

/** The files of a browser in which a word can be read, written in either way. */
const filesWith = (folder: string, word: string): readonly string[] =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .filter((path) => {
      // Compares bytes, as a browser's storage files are not plain text. The first search takes
      // the word as UTF-8, the second with two bytes for each letter: "Fl" is 46 6C in one and 46
      // 00 6C 00 in the other.
      const bytes = readFileSync(path);
      return bytes.includes(word) || bytes.includes(word, 0, 'utf16le');
    });

test('once an account has deleted all its records, no file of the browser has a word of them', async () => {
  const { page, folder } = await openPhoneWithFiles();
  await page.addInitScript(introducedScript);
  await page.goto('/');
  await page.getByTestId('home-action').tap();
  // Adds a note to the card that is open. It waits for an element that is the note area and also
  // bears the words as its label, so the note has been taken up before the card is closed.
  const write = async (words: string) => {
    await page.getByTestId('sign-act-记').tap();
    await page.getByTestId('sign-note-field').fill(words);
    await page.getByTestId('sign-note-field').press('Enter');
    await page.getByTestId('sign-note-area').and(page.getByLabel(words)).waitFor();
  };
  await write('Flamingoes');
  await page.getByTestId('full-sign-close').tap();

  // The account takes the card over, and the guest keeps it behind that.
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-sign-in').tap();
  await signInByMail(page, 'forgetful@example.com');
  await page.getByTestId('me-account-row').waitFor();
  // The account row alone doesn't tell that the step with the code has gone, and the next tap
  // needs the tab bar free.
  await page.getByTestId('flow-code').waitFor({ state: 'detached' });
  await page.getByTestId('tab-item-1').tap();
  await page.locator('[data-slip]').tap();
  // Contains the first note's word too, so a single search covers what was written as a guest and
  // what was written in the account.
  await write('Flamingoes at dusk');
  await page.getByTestId('full-sign-close').tap();
  // Shows that the search finds the word while it is there. Without this, the empty results
  // further down would prove nothing.
  expect(filesWith(folder, 'Flamingoes')).not.toEqual([]);

  await openBackupPage(page);
  await page.getByTestId('backup-erase').tap();
  await page.getByRole('button', { name: 'Continue' }).tap();
  // Keys go to whatever has the focus, so the button needs it first. Enter is pressed and not let
  // go, as the button wants to be held until the deletion is done.
  await page.getByTestId('backup-erase-hold').focus();
  await page.keyboard.down('Enter');
  await page.getByText('Deleted', { exact: true }).first().waitFor();
  // The files may lag behind the message, so they are searched until the word is gone.
  await expect.poll(() => filesWith(folder, 'Flamingoes')).toEqual([]);
  // A browser may still write to its folder while it closes, so the search is repeated once it
  // has.
  await page.context().close();
  expect(filesWith(folder, 'Flamingoes')).toEqual([]);
});
