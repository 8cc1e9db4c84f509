/*
 * Measures how smoothly a catalogue page scrolls in a real browser. It opens the shell, picks a
 * tab, scrolls step by step between animation frames, and reports the median time from one frame
 * to the next.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const frames = 120;

/** How long a frame takes while a page scrolls under the dock's frosted glass. */
export default async function dock(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/shell');
  await page.getByTestId('tab-item-2').tap();
  await page.getByText('Line 60').last().waitFor({ state: 'attached' });
  const scroller = page.locator('div:not([inert]) > div > [class*=scroller]').last();
  // This function runs in the page, where the constants above don't exist, so the count goes in as
  // an argument.
  const framesMs = await scroller.evaluate(async (element, count) => {
    const times: number[] = [];
    let lastMs = await new Promise<number>(requestAnimationFrame);
    for (let frame = 0; frame < count; frame++) {
      // With 120 frames the page moves up to 1440 pixels.
      element.scrollTop += 12;
      const nowMs = await new Promise<number>(requestAnimationFrame);
      times.push(nowMs - lastMs);
      lastMs = nowMs;
    }
    return times;
  }, frames);
  await page.context().close();
  return [
    { name: 'Frame of a scroll under the dock', median: formatMs(median(framesMs)), aim: '17 ms' },
  ];
}
