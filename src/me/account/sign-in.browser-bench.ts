/*
 * Measures signing in within a real browser: how long the sheet takes to appear after a tap, and
 * how much work a frame takes while a code is typed. The sheet is opened and closed several times
 * for the first figure, and the last one stays open and is led to the code field for the second.
 * Medians are reported, so a single slow run weighs little.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const samples = 5;

const openSheet = (page: Page): Promise<number> =>
  page.getByTestId('me-sign-in').evaluate(async (row) => {
    // Clock and click both run inside the page, so the time for Playwright's messages isn't
    // counted.
    const startMs = performance.now();
    (row as HTMLElement).click();
    while (!document.querySelector('[data-testid=flow-provider-email]'))
      await new Promise(requestAnimationFrame);
    // The button was found in the document, but not yet painted. One more frame lets that happen
    // before the clock stops.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

export default async function signingIn(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/');
  await page.getByTestId('tab-item-3').click({ timeout: 180_000 });
  await page.getByTestId('me-sign-in').waitFor({ timeout: 60_000 });
  const sheets: number[] = [];
  while (sheets.length < samples) {
    await page.waitForTimeout(1500);
    sheets.push(await openSheet(page));
    await page.waitForTimeout(1500);
    // The fifth sheet is left open for the steps below, so Escape is pressed four times.
    if (sheets.length === samples) break;
    await page.keyboard.press('Escape');
    // Without this wait the next round could find the old button at once and measure next to
    // nothing.
    await page.getByTestId('flow-provider-email').waitFor({ state: 'detached' });
  }
  await page.getByTestId('flow-provider-email').click();
  await page.getByTestId('flow-consent-agree').click();
  await page.getByTestId('flow-email').fill('bench@example.com');
  await page.getByTestId('flow-send').click();
  await page.getByTestId('flow-code').waitFor();
  await page.waitForTimeout(2000);
  // Begins after the pause, so the arrival of the code field isn't among the frames, and before
  // the typing, which is to be measured.
  await watchFrames(page);
  // One digit fewer than the code has: nothing is sent.
  await page.getByTestId('flow-code').pressSequentially('12345', { delay: 200 });
  const frames = await frameWorks(page);
  await page.context().close();
  return [
    { name: 'Sign-in: from tap to sheet', median: formatMs(median(sheets)), aim: '300 ms' },
    { name: 'Sign-in: a frame of the code', median: formatMs(median(frames)), aim: '6 ms' },
  ];
}
