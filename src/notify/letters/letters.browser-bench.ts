/*
 * Measures in a real browser how long a letterbox of 40 takes to open and how long a frame lasts
 * while photos are prepared. It fills the inbox from the catalogue page first, then goes to the
 * app, times several openings and ends with the feedback sheet. The order matters, as each step
 * starts from the page that the one before has left.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const samples = 3;
const patience = { timeout: 60_000 };
const photo = 'src/store/samples/sideways-photo.jpg';

/** From a tap on its button until the letters stand there. */
const timeOpening = (page: Page): Promise<number> =>
  page.getByTestId('me-inbox').evaluate(async (button) => {
    // Clock and click both run inside the page, so the time taken by Playwright's own messages is
    // not counted.
    const startMs = performance.now();
    (button as HTMLElement).click();
    while (!document.querySelector('[data-letter]')) await new Promise(requestAnimationFrame);
    // Frame callbacks run before painting, so one more frame is awaited to let the letters be
    // drawn.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

/** The longest that the page stood still while three photos were made ready. */
async function longestFrame(page: Page): Promise<number> {
  await page.getByTestId('me-settings').click();
  await page.getByTestId('settings-feedback').click();
  await page.getByTestId('feedback-add-image').waitFor();
  // The sheet has to come to rest before.
  await page.waitForTimeout(3000);
  // Listening starts before the click, or the event could be missed. It is awaited only later,
  // when the files are handed over.
  const chooser = page.waitForEvent('filechooser');
  await page.getByTestId('feedback-add-image').click();
  // Left running without await, so that the frames are already being watched when the photos
  // arrive.
  const watched = page.evaluate(async () => {
    let [longest, last] = [0, await new Promise<number>(requestAnimationFrame)];
    while (!document.querySelector('[data-testid=feedback-image-2]')) {
      const now: number = await new Promise(requestAnimationFrame);
      // With frames at 100, 116 and 166 ms the gaps are 16 and 50, and 50 is kept.
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
  await (await chooser).setFiles([photo, photo, photo]);
  return watched;
}

export default async function letters(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/letters');
  await page.getByTestId('letters-40').click(patience);
  await page.getByText('40 unread').waitFor();
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('tab-item-3').click(patience);
  const openings: number[] = [];
  while (openings.length < samples) {
    await page.waitForTimeout(1500);
    openings.push(await timeOpening(page));
    await page.waitForTimeout(1000);
    // Returns to where the button is, so that the next round can tap it again.
    await page.goBack();
  }
  const frameMs = await longestFrame(page);
  await page.context().close();
  return [
    {
      name: 'Letters: from tap to a letterbox of 40',
      median: formatMs(median(openings)),
      aim: '300 ms',
    },
    { name: 'Letters: longest frame with photos', median: formatMs(frameMs), aim: '33 ms' },
  ];
}
