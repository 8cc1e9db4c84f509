/*
 * Measures two things in a real page: how long the library takes to open with 2,000 readings
 * stored, and how much work a frame costs while the rings slide past. The readings are made up on
 * a catalogue page first, and the app is then loaded afresh at its root, so the order of the steps
 * matters.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** From the tap on the dock until a ring can be turned and has been painted. */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid=tab-item-2]')!.click();
    const ring = '[data-testid=hall-ecliptic-ring] [role=slider]';
    // A missing ring gives undefined, which is not null either, so the loop goes on until the ring
    // exists and no ancestor of it is inert.
    do await new Promise(requestAnimationFrame);
    while (document.querySelector(ring)?.closest('[inert]') !== null);
    // An animation frame callback runs before its frame is painted; waiting for the next one lets
    // that paint count.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

export default async function library(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/shelf');
  page.setDefaultTimeout(300_000);
  await page.getByText('Make up 2,000 readings').click();
  await page.getByText('2000 cards').waitFor();
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('home-panel-handle').waitFor();
  await page.waitForTimeout(10_000);
  const openingMs = await timeOpening(page);

  await page.waitForTimeout(5000);
  await watchFrames(page);
  const frames: number[] = [];
  for (const volume of ['natal', 'terms', 'hexagrams', 'terms']) {
    await page.getByTestId(`hall-tab-${volume}`).click();
    // Just under the 240 ms that a slide lasts, so the frames collected belong to the movement and
    // not to the rest after it.
    await page.waitForTimeout(230);
    frames.push(...(await frameWorks(page)));
    await page.waitForTimeout(1500);
    await frameWorks(page);
  }
  await page.context().close();
  return [
    { name: 'Library from the first tap, 2,000 signs', median: formatMs(openingMs), aim: '300 ms' },
    { name: 'Rings that slide past: a frame', median: formatMs(median(frames)), aim: '6 ms' },
  ];
}
