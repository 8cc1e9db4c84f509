/*
 * Measures in a browser how soon the paper starts to unfold after a tap, and how much work its
 * frames take. It opens a sign's card once, then unfolds and closes the paper in rounds for each
 * of two buttons, and reports medians.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/**
 * The first round is thrown away, so each button yields four waits.
 */
const rounds = 5;

/** The time from a tap until the paper's card is wider than the card it came from. */
const firstMove = (button: Element) =>
  new Promise<number>((resolve) => {
    const startMs = performance.now();
    // Infinity means that no width has been seen yet. The smallest step so far is kept: widths of
    // 300, 280 and 290 resolve at 290, because the card may shrink before it grows.
    let before = Number.POSITIVE_INFINITY;
    new MutationObserver((_, observer) => {
      const ground = document.querySelector<HTMLElement>('[data-testid="paper-sign-card"]');
      const width = Number.parseFloat(ground?.style.width ?? '');
      // A width that was there and is now gone also counts as a move. A missing card gives NaN,
      // which fails both comparisons, so nothing happens before the card appears.
      const isOpen = before < Number.POSITIVE_INFINITY && Number.isNaN(width);
      if (width > before || isOpen) {
        observer.disconnect();
        resolve(performance.now() - startMs);
      } else if (width > 0) before = width;
    }).observe(document.body, { subtree: true, childList: true, attributeFilter: ['style'] });
    // The click comes after the observer is in place, so that the first change is not missed.
    (button as HTMLElement).click();
  });

export default async function unfoldingPaper(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/sign-viewer?motion=full');
  const slip = page.getByTestId('open-viewer').nth(1);
  await slip.waitFor();
  await slip.evaluate((button) => (button as HTMLElement).click());
  await page.getByTestId('sign-act-读').waitFor();
  await page.waitForTimeout(2000);
  await watchFrames(page);

  async function unfold(action: string) {
    const button = page.getByTestId(`sign-act-${action}`);
    const works: number[] = [];
    const waits: number[] = [];
    for (let round = 0; round < rounds; round++) {
      // This result is dropped; only the frames read after the wait below are counted.
      await frameWorks(page);
      const waitMs = await button.evaluate(firstMove);
      await page.waitForTimeout(900);
      const frames = await frameWorks(page);
      await page.keyboard.press('Escape');
      await page.getByTestId('paper-scroll').waitFor({ state: 'detached' });
      await page.waitForTimeout(300);
      // The first round also fetches fonts and files.
      if (round === 0) continue;
      waits.push(waitMs);
      works.push(...frames);
    }
    return { works, waits };
  }
  const read = await unfold('读');
  // Only the waits of this run are reported, not its frames.
  const asked = await unfold('问');
  return [
    { name: 'Paper unfolding: a frame', median: formatMs(median(read.works)), aim: '6 ms' },
    { name: 'Tap on 读 to the first move', median: formatMs(median(read.waits)), aim: '100 ms' },
    { name: 'Tap on 问 to the first move', median: formatMs(median(asked.waits)), aim: '100 ms' },
  ];
}
