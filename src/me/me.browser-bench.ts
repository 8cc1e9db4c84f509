import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../tools/run/frame-works.ts';
import { formatMs, median } from '../../tools/run/measure.ts';

const patience = { timeout: 600_000 };

/** From a tap on the tab until a page stands there that has been painted. */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid="tab-item-3"]')!.click();
    do await new Promise(requestAnimationFrame);
    while (!document.querySelector('[data-testid="me-footer"]')?.checkVisibility());
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

/** Scrolls as a flinging finger does. */
const scrollAlbum = (page: Page): Promise<void> =>
  page.evaluate(async () => {
    let scroller = document.querySelector('[data-testid="profile-subpage-title"]')!;
    while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement!;
    for (let count = 0; count < 180; count++) {
      scroller.scrollTop += 20;
      await new Promise(requestAnimationFrame);
    }
  });

export default async function me(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/me');
  await page.getByText('2,000 signs').click(patience);
  await page.getByTestId('me-footer').waitFor(patience);
  await page.getByText('Photos for the first 100').click(patience);
  await page.getByText('Photos for the first 100').waitFor(patience);
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('tab-item-3').waitFor(patience);
  // The pages that nobody looks at yet are built meanwhile.
  await page.waitForTimeout(10_000);
  const openingMs = await timeOpening(page);
  await page.waitForTimeout(2000);

  await page.getByTestId('me-stat-1').click();
  await page.getByTestId('profile-subpage-title').waitFor(patience);
  await page.waitForTimeout(3000);
  await watchFrames(page);
  await frameWorks(page);
  await scrollAlbum(page);
  const scrolling = median(await frameWorks(page));
  await page.context().close();
  return [
    { name: 'Open the Me tab, 2,000 signs', median: formatMs(openingMs), aim: '300 ms' },
    {
      name: 'Scroll an album of 400 photos: the work of a frame',
      median: formatMs(scrolling),
      aim: '6 ms',
    },
  ];
}
