/*
 * Asks one question, then finds its answer by three ways: a search on the shelf, a direct link and
 * the list on the Me tab.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';
import { signInByMail } from './sign-in.ts';

test('what was asked is found in the Daybook, on the Me tab and by a link', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('home-action').tap();
  await page.getByTestId('sign-act-问').tap();
  await page.getByTestId('ask-suggestion-0').tap();
  await page.getByTestId('ask-intro-start').tap();
  await signInByMail(page, 'finder@example.com');
  await page.getByTestId('ask-intro-decline').waitFor();
  await page.getByTestId('ask-intro-start').tap();
  // A locator looks anew at each use, so this one serves after every change of page.
  const answer = page.locator('[data-message^="ans"]');
  await answer.waitFor();
  const answerId = await answer.getAttribute('data-message');
  // The first run of six or more letters, so that the search has a telling word: "It is a
  // mountain" would give "mountain".
  const word = /\p{L}{6,}/u.exec((await answer.locator('p').first().textContent())!)![0];
  await page.getByTestId('paper-back').tap();
  await page.getByTestId('full-sign-close').tap();

  await page.getByTestId('tab-item-1').tap();
  const slip = page.locator('[data-slip]').first();
  await slip.getByRole('button', { name: 'Asked' }).first().waitFor();
  const signId = await slip.getAttribute('data-slip');
  await page.getByTestId('shelf-search-toggle').tap();
  await page.getByTestId('shelf-search-field').fill(word);
  await page.getByTestId(`shelf-hit-${signId}-0`).tap();
  await answer.waitFor();

  await page.goto(`/sign/${signId}?ask=1&m=${answerId}`);
  // The link must also scroll to the answer: its top has to lie within the upper 400 pixels.
  await expect.poll(() => answer.boundingBox()).toSatisfy((box) => box && box.y > 0 && box.y < 400);

  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByRole('button', { name: 'Questions, 1' }).tap();
  await page.getByTestId(`me-asks-line-${signId}`).tap();
  await answer.waitFor();
});
