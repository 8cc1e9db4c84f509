/*
 * Carves a name seal and follows a way through the Library, each time checking that the app comes
 * back as it was left. The seal has to outlast a reload, the Library a visit to another page.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a carved seal takes its place, refuses a third character, and is there the next day', async () => {
  const page = await openPhone({ locale: 'en-US' });
  await page.goto('/');
  const me = page.getByTestId('tab-item-3');
  const avatar = page.getByTestId('me-identity-avatar');
  await me.tap();
  await avatar.tap();
  const seal = page.getByTestId('seal-name-seal-field');
  await page.getByTestId('seal-name-name-field').fill('maria luz');
  // The seal is suggested from the initials, so "maria luz" gives "ML".
  expect(await seal.inputValue()).toBe('ML');
  await seal.fill('林月明');
  // Three characters are refused as a whole: the field keeps "ML" and doesn't take the first two.
  expect(await seal.inputValue()).toBe('ML');
  await page.getByTestId('seal-name-carve').tap();
  await page.getByTestId('me-avatar-seal').waitFor();

  await page.reload();
  await me.tap();
  await page.getByRole('button', { name: 'Name seal: ML' }).waitFor();
});

test('the Library leads to the old texts, and stands as it was on the way back', async () => {
  const page = await openPhone({ locale: 'en-US' });
  await page.goto('/study?ring=natal');
  const natal = page.getByTestId('hall-tab-natal');
  await natal.waitFor();
  expect(await natal.getAttribute('aria-selected')).toBe('true');
  await page.getByTestId('hall-tab-hexagrams').tap();
  await page.getByTestId('study-rel-opposite').tap();
  await page.getByText('Earth bears all things').first().waitFor();
  await page.getByTestId('hall-row-classics').tap();
  await page.getByRole('heading', { name: 'Classics' }).waitFor();
  // The address asked for another ring, so what has to return is the later choice, made by taps.
  await page.goBack();
  await page.getByText('Earth bears all things').first().waitFor();
});
