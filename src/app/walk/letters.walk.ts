/*
 * Follows one message from the feedback sheet to the makers' side and back as a letter. That side
 * is a page of the test server, read and answered here by plain requests, outside the browser. The
 * message is written offline, so it has to wait on the phone until a later start. Its id ties the
 * steps together: the answer is posted to it, and the letter is found by it.
 */
import type { Page } from 'playwright';
import { expect, inject, test } from 'vitest';
import { openPhone } from './phone.ts';

const standIn = new URL('/standin', inject('address')).href;

/** What the makers have got; the newest first. */
const messages = async (): Promise<readonly string[]> =>
  (await (await fetch(standIn)).text()).split('<blockquote').slice(1);

async function openLetterbox(page: Page): Promise<void> {
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-inbox-dot').waitFor();
  await page.getByTestId('me-inbox').tap();
}

test('what somebody writes offline arrives after the next start, and the answer is a letter', async () => {
  // The time makes the words unlike those of any earlier run, so other messages on the server are
  // filtered out.
  const words = `The dial sticks ${Date.now()}`;
  const received = async () => (await messages()).filter((message) => message.includes(words));
  const page = await openPhone();
  const openSheet = async () => {
    await page.goto('/');
    await page.getByTestId('tab-item-3').tap();
    await page.getByTestId('me-settings').tap();
    await page.getByTestId('settings-feedback').tap();
  };
  const field = page.getByTestId('feedback-text');
  await openSheet();
  await field.fill(words);
  // Loads the app again with the words unsent; they have to be in the field as a draft.
  await openSheet();
  await expect.poll(() => field.inputValue()).toBe(words);
  await page.context().setOffline(true);
  await page.getByTestId('feedback-send').tap();
  await page.getByText('Sent', { exact: true }).waitFor();
  // The phone says "Sent" although nothing has arrived. The message is kept until there is a
  // connection.
  expect(await received()).toEqual([]);

  await page.context().setOffline(false);
  await page.goto('/');
  // Exactly one, so the message kept on the phone is not sent twice.
  await expect.poll(received).toHaveLength(1);
  // The id is the last part of the form's address: "/standin/feedback/abc" would give "abc". The
  // poll above has made sure that there is a message to take it from.
  const [, id] = /action="\/standin\/feedback\/([^"]+)"/.exec((await received())[0]!)!;
  const answer = (reply: string) =>
    fetch(`${standIn}/feedback/${id}`, { method: 'POST', body: new URLSearchParams({ reply }) });
  await answer('We look into it.');

  await page.goto('/');
  await openLetterbox(page);
  const letter = page.getByTestId(`inbox-item-reply:${id}`);
  await letter.tap();
  await page.getByText(`You wrote: ${words}`).waitFor();
  const replies = page.getByTestId('inbox-letter-body').locator('p');
  expect(await replies.allInnerTexts()).toEqual(['We look into it.']);

  await answer('Oil it.');
  await page.goto('/');
  await openLetterbox(page);
  await letter.tap();
  // Reading all texts at once doesn't wait, so the second paragraph has to be there first. A
  // second answer joins the same letter and doesn't start another.
  await replies.nth(1).waitFor();
  expect(await replies.allInnerTexts()).toEqual(['We look into it.', 'Oil it.']);
  await page.getByTestId('inbox-letter-write-another-btn').tap();
  // The draft went with the message, so the sheet opens empty.
  await expect.poll(() => field.inputValue()).toBe('');
  await page.goBack();
  await field.waitFor({ state: 'detached' });

  await letter.press('Delete');
  await letter.waitFor({ state: 'detached' });
  await page.goto('/inbox');
  await page.getByRole('heading', { name: 'Letterbox' }).waitFor();
  // The letterbox was opened by its address, and Back still leads to the tab it belongs to.
  await page.goBack();
  await page.getByTestId('me-inbox').waitFor();
});
