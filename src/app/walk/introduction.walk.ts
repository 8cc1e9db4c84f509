/*
 * Walks through the introduction on phones that haven't seen it yet. It has to appear once, follow
 * Back and the arrow keys, hold up a link until it ends, and leave its last button within reach.
 * The other tests of this folder mostly open a phone by another helper; here each begins with the
 * introduction in front.
 */
import { expect, test } from 'vitest';
import { openNewPhone } from './phone.ts';

test('somebody new is shown the app once, and begins at the plate', async () => {
  const page = await openNewPhone();
  await page.goto('/');
  // Looks only inside the introduction, so a heading of the app behind it can't be taken for one
  // of its pages.
  const title = (name: string) => page.getByTestId('intro').getByRole('heading', { name });
  await title('When in doubt, cast a card').waitFor();
  await page.getByTestId('intro-next').tap();
  await title('Unsure of the card? Ask again').waitFor();
  // Back turns one page back and doesn't leave the introduction.
  await page.goBack();
  await title('When in doubt, cast a card').waitFor();
  await page.keyboard.press('ArrowRight');
  await title('Unsure of the card? Ask again').waitFor();
  await page.keyboard.press('ArrowRight');
  await page.getByTestId('intro-start').tap();
  await page.getByRole('button', { name: 'Cast', exact: true }).waitFor();
  await page.getByTestId('intro').waitFor({ state: 'detached' });

  await page.reload();
  // A count doesn't wait, so the app has to be up before the absence of the introduction means
  // anything.
  await page.getByRole('button', { name: 'Cast', exact: true }).waitFor();
  expect(await page.getByTestId('intro').count()).toBe(0);

  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  await page.getByTestId('settings-introduction').tap();
  await page.getByTestId('intro-cast').waitFor();
  // Opened from the settings, the introduction closes onto them and not onto the home screen.
  await page.keyboard.press('Escape');
  await page.getByTestId('intro').waitFor({ state: 'detached' });
  await page.getByTestId('settings-introduction').waitFor();
});

test('all that is to move on the pages of the introduction is there', async () => {
  const page = await openNewPhone();
  const unmoved: string[] = [];
  // Listens before the page is opened, so that messages of the first page are caught as well. They
  // are gathered, and the test fails at the end with their full text.
  page.on('console', (line) => {
    if (line.text().startsWith('The introduction finds no')) unmoved.push(line.text());
  });
  await page.goto('/');
  const sceneOf = (step: string) => page.getByTestId(`intro-${step}`).locator('[data-part="sign"]');
  await page.getByTestId('intro-next').tap();
  await sceneOf('read_ask').waitFor();
  await page.keyboard.press('ArrowRight');
  // Each scene has to be drawn before the list is checked, or an empty list would only mean that
  // nothing had been tried.
  await sceneOf('record').waitFor();
  expect(unmoved).toEqual([]);
});

test('a link waits for the end of the introduction, which comes even where nothing can be stored', async () => {
  const page = await openNewPhone();
  await page.addInitScript(() => {
    // Every write to the database now fails as on a full device. The introduction can't be marked
    // as seen, yet skipping it still has to lead to the day in the link.
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError');
    };
  });
  await page.goto('/day/2026-03-20');
  await page.getByTestId('intro-skip').tap();
  await page.getByTestId('day-sky-canvas').waitFor();
});

test('however large the letters are, the way into the app is in sight', async () => {
  const page = await openNewPhone({ viewport: { width: 320, height: 568 } });
  await page.goto('/');
  // Added after loading. The selector outweighs a plain html or :root rule, so a size set by the
  // app that way doesn't win.
  await page.addStyleTag({ content: 'html:root { font-size: 200% }' });
  await page.getByTestId('intro-next').tap();
  await page.getByRole('heading', { name: 'Unsure of the card? Ask again' }).waitFor();
  await page.keyboard.press('ArrowRight');
  const start = page.getByTestId('intro-start');
  await start.waitFor();
  const { y, height } = (await start.boundingBox())!;
  // The lower edge has to lie within the window of 568 pixels: a button at 500 that is 60 high
  // ends at 560 and passes.
  expect(y + height).toBeLessThanOrEqual(568);
});
