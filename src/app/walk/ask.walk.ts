/*
 * Follows a guest from a cast sign to an answered question, with the sign-in and the consent in
 * between.
 */
import { expect, test } from 'vitest';
import { castByNumbers } from './cast-by-numbers.ts';
import { openPhone } from './phone.ts';
import { signInByMail } from './sign-in.ts';

test('a guest asks with one tap, signs in and agrees on the way, and is answered', async () => {
  const page = await openPhone();
  await page.goto('/');
  await castByNumbers(page);
  await page.getByTestId('sign-act-问').tap();

  const field = page.getByTestId('paper-dock-field');
  await page.getByTestId('paper-dock-line').tap();
  await field.fill('What else?');
  await page.getByTestId('ask-suggestion-0').tap();
  await page.getByTestId('ask-intro-start').tap();
  await signInByMail(page, 'asker@example.com');
  // The introduction returns after the sign-in, now with a way to decline, which tells it from the
  // first.
  await page.getByTestId('ask-intro-decline').waitFor();
  await page.getByTestId('ask-intro-start').tap();

  await page.getByTestId('ask-follow-up-0').waitFor();
  // The detour must not ask the question twice, nor touch the unsent draft.
  expect(await page.getByTestId('ask-turn').count()).toBe(1);
  expect(await field.inputValue()).toBe('What else?');
});
