/*
 * Measures the atlas in a real browser: the work of a frame while a hexagram's picture parts and
 * while the list scrolls, and the time it takes to open the atlas with 2,000 readings kept. The
 * three measurements share one page and run in a fixed order, each after a wait in which the page
 * can settle. The readings are made last, so they don't weigh on the two frame measurements.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../tools/run/frame-works.ts';
import { formatMs, median } from '../../tools/run/measure.ts';

/**
 * Five minutes, since making up the readings may take far longer than an ordinary step.
 */
const patience = { timeout: 300_000 };

/** From the tap on the home screen's bar until the atlas has been painted. */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid=home-atlas-bar]')!.click();
    // Looks once a frame, and waits for at least one frame even if the atlas is there at once.
    do await new Promise(requestAnimationFrame);
    while (!document.querySelector('[data-testid=atlas-scroll]'));
    // A frame's callback runs before that frame is painted, so the one after it marks the end of
    // the painting.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

const scroll = (page: Page): Promise<void> =>
  page.evaluate(async () => {
    const scroller = document.querySelector('[data-testid=atlas-scroll]')!;
    for (let count = 0; count < 160; count++) {
      // One step a frame: 80 steps of 8 pixels go down 640 pixels, and 80 more come back up.
      scroller.scrollTop += count < 80 ? 8 : -8;
      await new Promise(requestAnimationFrame);
    }
  });

export default async function atlas(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/atlas');
  page.setDefaultTimeout(patience.timeout);
  await page.getByRole('button', { name: '11', exact: true }).click();
  await page.getByTestId('hex-composite').waitFor();
  await page.waitForTimeout(8000);
  await watchFrames(page);
  await page.getByTestId('hex-composite').click();
  await page.waitForTimeout(3000);
  const parting = median(await frameWorks(page));

  await page.goBack();
  await page.getByRole('button', { name: 'Hexagrams', exact: true }).click();
  await page.getByTestId('atlas-scroll').waitFor();
  await page.waitForTimeout(3000);
  // What was gathered up to here is read and dropped; the median is taken from the next read,
  // after the scroll.
  await frameWorks(page);
  await scroll(page);
  const scrolling = median(await frameWorks(page));

  await page.goto(new URL('/catalogue/shelf', page.url()).href);
  await page.getByText('Make up 2,000 readings').click();
  await page.getByText('2000 cards').waitFor();
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('home-panel-handle').press('End');
  await page.getByTestId('home-atlas-bar').waitFor();
  await page.waitForTimeout(10_000);
  const openingMs = await timeOpening(page);
  await page.context().close();
  return [
    { name: 'Picture that parts: a frame', median: formatMs(parting), aim: '6 ms' },
    { name: 'Atlas that scrolls: a frame', median: formatMs(scrolling), aim: '6 ms' },
    { name: 'Open the atlas, 2,000 signs', median: formatMs(openingMs), aim: '300 ms' },
  ];
}
