/*
 * Checks that one tab at a time has the app, while the other shows a notice with a button to take
 * it over. Both tabs are pages of one context and so share their storage, as tabs of one browser
 * do.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a second tab takes the app over with its link, and the first one can have it back', async () => {
  const first = await openPhone();
  const dockOf = (page: typeof first) => page.getByTestId('shell-dock');
  const noticeOf = (page: typeof first) => page.getByText('already open in another tab');
  await first.goto('/');
  await dockOf(first).waitFor();
  // A reloaded tab must not take its own former self for another tab. Whichever of dock and notice
  // comes first ends the wait, and it has to be the dock.
  await first.reload();
  await dockOf(first).or(noticeOf(first)).waitFor();
  expect(await noticeOf(first).count()).toBe(0);

  const second = await first.context().newPage();
  await second.goto('/study?ring=terms');
  await noticeOf(second).waitFor();
  await first.getByTestId('tab-item-3').tap();
  await first.getByTestId('me-settings').tap();
  // The skin changes after the second tab has loaded, so finding it there later shows that the
  // takeover picks up the newest state.
  await first.getByTestId('settings-skin').tap();
  await first.getByTestId('skin-paper').tap();
  await expect
    .poll(() => first.getByTestId('skin-paper').getAttribute('aria-checked'))
    .toBe('true');
  await second.getByRole('button', { name: 'Use it here' }).click();
  await dockOf(second).waitFor();
  expect(await second.locator('html').getAttribute('data-skin')).toBe('paper');
  // The link has led to its page, though the address no longer carries it.
  expect(await second.locator('[aria-current=page]').innerText()).toBe('Library');
  expect(new URL(second.url()).pathname).toBe('/');

  await noticeOf(first).waitFor();
  await first.getByRole('button', { name: 'Use it here' }).click();
  await dockOf(first).waitFor();
  await noticeOf(second).waitFor();
});

test('a tab that is asked for the app while it starts gives it away, and begins nothing more', async () => {
  const first = await openPhone();
  const noticeOf = (page: typeof first) => page.getByText('already open in another tab');
  await first.goto('/');
  await first.getByTestId('shell-dock').waitFor();
  // The promise runs its function at once, so letCome is the real resolver before any request can
  // wait on it.
  let letCome = () => {};
  const mayCome = new Promise<void>((resolve) => {
    letCome = resolve;
  });
  // The route belongs to the first tab alone; the second gets its scripts without delay.
  await first.route(/\/start-up-.*\.js$/, async (route) => {
    await mayCome;
    await route.continue();
  });
  // Waiting for the load event would hang here, as a script is being held back.
  await first.reload({ waitUntil: 'commit' });
  await first.locator('.startup[lang]').waitFor();

  const second = await first.context().newPage();
  await second.goto('/');
  await noticeOf(second).waitFor();
  const asked: string[] = [];
  first.on('request', (request) => asked.push(new URL(request.url()).pathname));
  await second.getByRole('button', { name: 'Use it here' }).click();
  // The script is let go only after the second tab has asked for the app, so the first learns of
  // it in the middle of its start.
  letCome();
  await second.getByTestId('shell-dock').waitFor();
  await noticeOf(first).waitFor();
  await second.getByTestId('tab-item-3').tap();
  await second.getByTestId('me-sign-in').waitFor();
  expect(asked.filter((path) => path.startsWith('/api/'))).toEqual([]);
});
