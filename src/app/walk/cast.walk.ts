/*
 * Casts cards from the home screen, by touch and by keys, and checks what is left afterwards: the
 * card after a reload, the question after a step back, the focus after something closes. Each test
 * opens a phone of its own, so none sees what another has cast. Where a card is cast, its close
 * button is the sign that it has come. The tests that follow the focus ask for reduced motion.
 */
import type { Locator } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('three numbers cast their hexagram, which is still there at the next start', async () => {
  const page = await openPhone({ locale: 'zh-CN' });
  await page.goto('/');
  await page.getByTestId('method-glyph-numbers').tap();
  // In the usual reckoning by eight trigrams and six lines, 8 gives Earth above, 9 leaves 1 for
  // Heaven below, and 7 leaves 1 for the first line. That is 泰 turning into 升, the title awaited
  // after the reload.
  for (const key of ['8', '下一个', '9', '下一个', '7', '起签'])
    await page.getByTestId('home-detail-card').getByText(key, { exact: true }).tap();
  await page.getByTestId('full-sign-close').waitFor();

  await page.reload();
  // The handle takes keys as a slider does, and End brings it to its far end, where the extras of
  // the full panel can be read.
  await page.getByTestId('home-panel-handle').press('End');
  await page.getByTestId('home-full-extras').getByText('泰 之 升').waitFor();
});

test('a question is cast by keys alone, and the focus comes back to its method', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  await page.goto('/');
  const method = page.getByTestId('method-glyph-text');
  await method.press('Enter');
  await page.getByTestId('text-question').pressSequentially('Shall we go?');
  await page.getByTestId('home-cast-pill').press('Enter');
  await page.getByTestId('full-sign-close').waitFor();
  await page.keyboard.press('Escape');
  // The focus returns only once the card is closing, so it is polled. The tile is compared with
  // the active element inside the page, as elements can't be compared from the test.
  await expect.poll(() => method.evaluate((tile) => tile === document.activeElement)).toBe(true);
});

test('Back takes a cast back, and the question is still there to be cast', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('method-glyph-text').tap();
  const question = page.getByTestId('text-question');
  await question.fill('Shall we go?');
  const cast = page.getByTestId('home-cast-pill');
  await cast.tap();
  // Goes back without waiting for the card, so that the cast is called off while it is still under
  // way.
  await page.goBack();
  await cast.waitFor();
  expect(await question.inputValue()).toBe('Shall we go?');
  // Long enough for a plate that went on turning.
  await page.waitForTimeout(2500);
  // A single count after the pause, not a poll: a poll for none would have passed at once and
  // missed a card that came late.
  expect(await page.getByTestId('full-sign-close').count()).toBe(0);
  await cast.tap();
  await page.getByTestId('full-sign-close').waitFor();
});

test('a question outlives a reload until its card has come', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('method-glyph-text').tap();
  const question = page.getByTestId('text-question');
  await question.fill('Shall we go?');
  // Nothing has been cast yet, so the method is open again by itself with its question. After the
  // second reload it has to be tapped first, and its field is empty.
  await page.reload();
  await question.waitFor();
  expect(await question.inputValue()).toBe('Shall we go?');
  await page.getByTestId('home-cast-pill').tap();
  await page.getByTestId('full-sign-close').waitFor();
  await page.reload();
  await page.getByTestId('method-glyph-text').tap();
  await question.waitFor();
  expect(await question.inputValue()).toBe('');
});

test('a panel that is lowered by key is whole, and has the focus', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  await page.goto('/');
  const handle = page.getByTestId('home-panel-handle');
  await handle.press('ArrowUp');
  const focused = () => page.evaluate(() => document.activeElement?.textContent ?? '');
  // Tabs on until the focused element's text begins with "With". The limit of twelve ends the loop
  // if none does, and the check that follows then fails with the text that had the focus.
  for (let count = 0; count < 12 && !(await focused()).startsWith('With'); count++)
    await page.keyboard.press('Tab');
  expect(await focused()).toMatch(/^With/);
  await page.keyboard.press('Escape');
  // Zero is the lowered position. The focused element belonged to the raised panel, so the focus
  // has to move into the card that remains.
  await expect.poll(() => handle.getAttribute('aria-valuenow')).toBe('0');
  const panel = page.getByTestId('home-today-card');
  await expect
    .poll(() => panel.evaluate((card) => card.contains(document.activeElement)))
    .toBe(true);
  const topOf = async (part: Locator) => (await part.boundingBox())!.y;
  // With -1 digits the two tops may differ by less than 5 pixels: 4 passes, 6 does not. It is
  // polled because the panel may still be moving.
  await expect.poll(async () => (await topOf(handle)) - (await topOf(panel))).toBeCloseTo(0, -1);

  const corner = page.getByTestId('home-corner-right');
  await corner.press('Enter');
  await page.getByTestId('home-detail-close').press('Escape');
  await expect
    .poll(() => corner.evaluate((button) => button === document.activeElement))
    .toBe(true);
});
