/*
 * Measures how much work a frame takes while a ring is turned quickly, with one row for each entry
 * of `rings`. Each entry gets a page of its own, which is left to load and come to rest before
 * frames are watched; then a simulated finger circles the ring for three seconds and the median is
 * reported.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const rings = [
  ['terms', 'term-ring', ''],
  ['hexagrams', 'hexagram-ring', ''],
  ['hexagrams, filtered', 'hexagram-ring', '&filter=on'],
  ['pairs', 'pair-ring', ''],
] as const;

/** Turns a ring as fast as it goes, as a finger would. */
const turn = (page: Page, testId: string): Promise<void> =>
  page.evaluate(async (testId) => {
    const ring = document.querySelector(`[data-testid=${testId}] [role=slider]`)!;
    ring.scrollIntoView({ block: 'center' });
    const { left, top, width, height } = ring.getBoundingClientRect();
    const startMs = performance.now();
    // The type is the state of the loop: one touchstart, touchmoves until three seconds are over,
    // one touchend, then the empty string that stops it.
    for (let type = 'touchstart', seconds = 0; type !== ''; ) {
      const finger = new Touch({
        identifier: 1,
        target: ring,
        clientX: left + width / 2 + 0.4 * width * Math.sin(12 * seconds),
        clientY: top + height / 2 - 0.4 * height * Math.cos(12 * seconds),
      });
      const touches = type === 'touchend' ? [] : [finger];
      const options = { touches, changedTouches: [finger], bubbles: true, cancelable: true };
      ring.dispatchEvent(new TouchEvent(type, options));
      await new Promise((resolve) => setTimeout(resolve, 8));
      seconds = (performance.now() - startMs) / 1000;
      type = type === 'touchend' ? '' : seconds > 3 ? 'touchend' : 'touchmove';
    }
  }, testId);

export default async function turningRings(bench: BrowserBench): Promise<BenchRow[]> {
  const rows: BenchRow[] = [];
  for (const [name, testId, filter] of rings) {
    const page = await bench.open(`/catalogue/rings?motion=full&side=520${filter}`);
    await page.getByTestId(testId).waitFor();
    // Opening motion would otherwise count among the measured frames.
    await page.waitForTimeout(3000);
    await watchFrames(page);
    await turn(page, testId);
    const work = median(await frameWorks(page));
    rows.push({
      name: `Frame of a ring at full speed: ${name}`,
      median: formatMs(work),
      aim: '6 ms',
    });
    await page.context().close();
  }
  return rows;
}
