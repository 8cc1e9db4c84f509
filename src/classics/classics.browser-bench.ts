/*
 * Measures in a real browser how long a long chapter takes to open and how much script runs in its
 * frames. It opens the contents page once, then goes into the chapter and back four times, and
 * reports medians.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../tools/run/frame-works.ts';
import { formatMs, median } from '../../tools/run/measure.ts';

/** From the tap on the shelf until the text is painted. */
const timeChapter = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // Timed inside the page, so the driver's own round trips don't count.
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid="classics-toc-zhouyi/xici-a"]')!.click();
    while (!document.querySelector('[data-anchor]')) await new Promise(requestAnimationFrame);
    // One more frame, because the anchor is found before the browser has painted it.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

export default async function oldTexts(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/classic/zhouyi');
  page.setDefaultTimeout(120_000);
  await page.getByTestId('classics-catalog').waitFor();
  await page.waitForTimeout(3000);
  const openings: number[] = [];
  const frames: number[] = [];
  // Must start before the first tap, or its frames are missed.
  await watchFrames(page);
  for (let time = 0; time < 4; time++) {
    openings.push(await timeChapter(page));
    await page.waitForTimeout(1200);
    frames.push(...(await frameWorks(page)));
    await page.getByTestId('classics-page-back').tap();
    await page.waitForTimeout(1500);
  }
  await page.context().close();
  return [
    {
      name: 'From the tap to the Great Treatise',
      median: formatMs(median(openings)),
      aim: '300 ms',
    },
    { name: 'Script in a frame while it arrives', median: formatMs(median(frames)), aim: '6 ms' },
  ];
}
