/*
 * Measures in a real browser how long the tab takes to open, the longest task while it is built
 * out of sight, and the work behind one frame of scrolling an album. Both measuring runs begin in
 * the catalogue, where a set of signs is chosen, then load the app's root and measure there. The
 * first gives medians over several loads, the second a mean over the frames of one scroll.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../tools/run/bench-types.ts';
import { formatMs, median } from '../../tools/run/measure.ts';

/**
 * Ten minutes, far beyond Playwright's usual 30 seconds, as filling in thousands of signs may take
 * long.
 */
const patience = { timeout: 600_000 };

/** From a tap on the tab until a page stands there that has been painted. */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // Clock and click are both in the page, so the way between Playwright and the browser isn't
    // counted.
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid="tab-item-3"]')!.click();
    // The footer may be in the document already but hidden, hence the question whether it is
    // visible, asked once a frame.
    do await new Promise(requestAnimationFrame);
    while (!document.querySelector('[data-testid="me-footer"]')?.checkVisibility());
    // A frame's callbacks run before it is painted, so the next callback is the first moment after
    // the painting.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

const frames = 180;

/**
 * These counters of the DevTools protocol add up seconds, so a stretch of work is the difference
 * of two readings.
 */
const works = ['ScriptDuration', 'RecalcStyleDuration', 'LayoutDuration'];

/**
 * Scrolls as a flinging finger does; what a frame takes scripts, styles and layout, in milliseconds.
 * Painting isn't in it: without a graphics chip it would be all that is measured.
 */
async function workOfScrolling(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const workedSeconds = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics
      .filter(({ name }) => works.includes(name))
      .reduce((sum, { value }) => sum + value, 0);
  };
  const before = await workedSeconds();
  await page.evaluate(async (count) => {
    const title = [...document.querySelectorAll('[data-testid="profile-subpage-title"]')].at(-1)!;
    let scroller = title;
    while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement!;
    for (let frame = 0; frame < count; frame++) {
      // Over 180 frames this makes 3,600 pixels; the album must be longer for every frame to move.
      scroller.scrollTop += 20;
      await new Promise(requestAnimationFrame);
    }
  }, frames);
  // If the sum grows from 1.20 to 1.74 seconds, that is 540 ms over 180 frames, or 3 ms a frame.
  return (1000 * ((await workedSeconds()) - before)) / frames;
}

const goToMe = async (page: Page): Promise<void> => {
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('tab-item-3').waitFor(patience);
};

/** The longest task while the page is built that nobody looks at yet; the Daybook comes before it. */
async function longestTaskMs(page: Page): Promise<number> {
  const attached = { ...patience, state: 'attached' } as const;
  await page.getByTestId('slip-shelf').waitFor(attached);
  // A handle leaves the array in the page, where the observer goes on filling it; evaluate would
  // return a copy while it is still empty.
  const tasks = await page.evaluateHandle(() => {
    const durations: number[] = [];
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) durations.push(duration);
    }).observe({ type: 'longtask' });
    return durations;
  });
  await page.getByTestId('me-footer').waitFor(attached);
  // Tasks are told of once they have ended.
  await page.waitForTimeout(100);
  // Browsers report tasks from 50 ms on. With none the 0 stands, where Math.max alone would give
  // -Infinity.
  return tasks.evaluate((durations) => Math.max(0, ...durations));
}

const starts = 3;

async function timeTab(bench: BrowserBench) {
  const page = await bench.open('/catalogue/me');
  await page.getByText('2,000 signs').click(patience);
  await page.getByTestId('me-footer').waitFor(patience);
  const building: number[] = [];
  const opening: number[] = [];
  while (opening.length < starts) {
    await goToMe(page);
    building.push(await longestTaskMs(page));
    // Lets the building ahead come to rest, so that the tap meets a page that already stands.
    await page.waitForTimeout(3000);
    opening.push(await timeOpening(page));
  }
  await page.context().close();
  return { buildingMs: median(building), openingMs: median(opening) };
}

async function scrollingMs(bench: BrowserBench): Promise<number> {
  const page = await bench.open('/catalogue/me');
  await page.getByText('100 signs', { exact: true }).click(patience);
  await page.getByTestId('me-footer').waitFor(patience);
  await page.getByText('Photos for the first 100').click(patience);
  await page.getByText('Photos for the first 100').waitFor(patience);
  await goToMe(page);
  await page.getByTestId('tab-item-3').click();
  await page.getByTestId('me-stat-1').click(patience);
  await page.getByTestId('profile-subpage-title').waitFor(patience);
  await page.waitForTimeout(5000);
  const ms = await workOfScrolling(page);
  await page.context().close();
  return ms;
}

export default async function me(bench: BrowserBench): Promise<BenchRow[]> {
  const { buildingMs, openingMs } = await timeTab(bench);
  return [
    { name: 'Open the Me tab, 2,000 signs', median: formatMs(openingMs), aim: '300 ms' },
    { name: '  the longest task while it is built ahead', median: formatMs(buildingMs) },
    {
      name: 'Scroll an album of 400 photos: a frame without its painting',
      median: formatMs(await scrollingMs(bench)),
      aim: '6 ms',
    },
  ];
}
