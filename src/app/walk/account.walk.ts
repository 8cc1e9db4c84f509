import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { castByNumbers } from './cast-by-numbers.ts';
import { openPhone } from './phone.ts';
import { signInByMail, standIn } from './sign-in.ts';

/**
 * Expects a page on which nobody is signed in. The account row shows that the code was accepted;
 * only then is the sheet's leaving waited for.
 */
async function signIn(page: Page, email: string): Promise<void> {
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-sign-in').tap();
  await signInByMail(page, email);
  await page.getByTestId('me-account-row').waitFor();
  // The sheet takes its step in the history back while it goes, which would end a reload.
  await page.getByTestId('flow-code').waitFor({ state: 'detached' });
}

/** Ends it at the backend, as another device can. */
async function endSession(page: Page, email: string): Promise<void> {
  // Looks between the first and second mention of the address, where the first button to end a
  // session holds its id. Without such a session the match is null and the walk fails here.
  const [, session] = /end-session"><button name="id" value="([^"]+)/.exec(
    (await standIn()).split(email)[1]!,
  )!;
  await page.request.post('/standin/end-session', { form: { id: session! } });
}

test('a mailed code signs in until the account is deleted', async () => {
  const page = await openPhone();
  await signIn(page, 'walker@example.com');
  // The session has to outlast a reload before the account is deleted.
  await page.reload();
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-account-row').tap();
  await page.getByTestId('account-more').tap();
  await page.getByRole('button', { name: 'Delete account' }).tap();
  // The button that opens the question has the same name, so the search is kept to the dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete account' }).tap();
  await page.getByTestId('me-sign-in').waitFor();
  expect(await standIn()).not.toContain('email walker@example.com');
});

test('whoever was signed out elsewhere is told so, and led back in', async () => {
  const page = await openPhone();
  const email = 'revoked@example.com';
  await signIn(page, email);
  await endSession(page, email);
  // The page learns of the ended session as it loads again.
  await page.reload();
  await page.getByText('Your sign-in is no longer valid').waitFor();
  await page.getByRole('button', { name: 'Sign in' }).last().tap();
  await page.getByTestId('flow-provider-email').waitFor();
});

test('what is open when a session ends waits for its owner, and shows nobody else anything', async () => {
  const page = await openPhone();
  const owner = 'owner@example.com';
  await signIn(page, owner);
  await page.getByTestId('tab-item-0').tap();
  await castByNumbers(page);
  await page.getByTestId('sign-act-问').tap();
  const field = page.getByTestId('paper-dock-field');
  await page.getByTestId('paper-dock-line').tap();
  await field.fill('Should I');

  // Nothing is reloaded here: the notice has to reach the page as it stands, with the sheet and
  // the draft still open.
  const signInAfterNotice = async (ended: string, next: string) => {
    await endSession(page, ended);
    await page.getByText('Your sign-in is no longer valid').waitFor();
    await page.getByRole('button', { name: 'Sign in' }).last().tap();
    await signInByMail(page, next);
    await page.getByTestId('flow-code').waitFor({ state: 'detached' });
  };
  await signInAfterNotice(owner, owner);
  expect(await field.inputValue()).toBe('Should I');
  // The owner's session from the pass before is ended, and somebody else signs in. The draft that
  // came back for its owner must now be gone.
  await signInAfterNotice(owner, 'stranger@example.com');
  // count() doesn't wait, so the tab has to be there first.
  await page.getByTestId('tab-item-0').waitFor();
  expect(await field.count()).toBe(0);
});

test('the next phone has the look that was chosen on the first, before anybody signed in', async () => {
  const [first, next] = [await openPhone(), await openPhone()];
  await first.goto('/');
  await first.getByTestId('tab-item-3').tap();
  await first.getByTestId('me-settings').tap();
  await first.getByTestId('settings-skin').tap();
  // Nobody finds a skin as quickly as a machine, whose tap would be taken for a second one.
  await first.waitForTimeout(600);
  await first.getByTestId('skin-paper').tap();
  // Compares the skins by one colour variable of the root element.
  const inkOf = (page: Page) =>
    page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--ink'));
  await expect
    .poll(() => first.getByTestId('skin-paper').getAttribute('aria-checked'))
    .toBe('true');
  await signIn(first, 'painter@example.com');
  // The second phone signs in only once the choice has reached the backend, or there might be
  // nothing to fetch.
  await expect.poll(standIn).toContain('setting/skin');
  await signIn(next, 'painter@example.com');
  await expect.poll(() => inkOf(next)).toBe(await inkOf(first));
});

test('somebody signs in with an account that they have elsewhere, in its own window', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-sign-in').tap();
  await page.getByTestId('flow-consent').tap();
  // Waiting begins before the tap, as the window could otherwise open unnoticed.
  const opening = page.context().waitForEvent('page');
  await page.getByTestId('flow-provider-google').tap();
  await (await opening).getByText('maria').click();
  await page.getByTestId('me-account-row').waitFor();
});
