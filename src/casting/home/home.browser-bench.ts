/*
 * Measures two things on the home screen: the work the browser does for a frame while the panel is
 * dragged, and the time `castByKey` reports for a cast. The first comes from the browser's running
 * totals, read before and after each drag; both end up as medians.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { castByKey } from '../../../tools/run/cast-by-key.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const casts = 5;
const drags = 5;

/**
 * Names of the totals that are added up; the browser reports many more.
 */
const work = new Set(['ScriptDuration', 'RecalcStyleDuration', 'LayoutDuration']);

/**
 * Tells how long scripts, styles and layout took since the last call. How long painting takes says
 * more about the graphics chip.
 */
async function watchWork(page: Page): Promise<() => Promise<number>> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  // Starting from 0, the first call returns everything since the totals began, so a caller throws
  // that reading away.
  let before = 0;
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    const parts = metrics.filter(({ name }) => work.has(name));
    const seconds = parts.reduce((sum, { value }) => sum + value, 0);
    // The totals are in seconds and keep growing: 1.2 before and 1.35 now make 150 ms.
    const workedMs = 1000 * (seconds - before);
    before = seconds;
    return workedMs;
  };
}

/** A finger takes the panel up through all its sizes and back, a step a frame. */
const dragPanel = (page: Page): Promise<number> =>
  page.getByTestId('home-panel-handle').evaluate(async (handle) => {
    const steps = 60;
    const from = handle.getBoundingClientRect().top + 8;
    for (let step = 0; step <= steps; step++) {
      // Half a sine wave: at step 0 the finger is on the handle, at step 30 it is 380 px higher,
      // at step 60 it is back.
      const clientY = from - 380 * Math.sin((Math.PI * step) / steps);
      const finger = new Touch({ identifier: 1, target: handle, clientX: 195, clientY });
      const type = step === 0 ? 'touchstart' : step < steps ? 'touchmove' : 'touchend';
      // A lifted finger is no longer among the touches, so the last event has none.
      const touches = step < steps ? [finger] : [];
      handle.dispatchEvent(new TouchEvent(type, { touches, cancelable: true, bubbles: true }));
      await new Promise(requestAnimationFrame);
    }
    return steps;
  });

async function timesOf(count: number, measure: () => Promise<number>): Promise<number[]> {
  const times: number[] = [];
  // One after the other, so that no measurement overlaps the next.
  while (times.length < count) times.push(await measure());
  return times;
}

export default async function homeScreen(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/', 'trial');
  await page.getByTestId('home-action').waitFor();
  await page.waitForTimeout(3000);
  const worked = await watchWork(page);
  const frames = await timesOf(drags, async () => {
    await page.waitForTimeout(800);
    // Drops the work done since the last reading, the pause included, so that the next call covers
    // the drag alone.
    await worked();
    const steps = await dragPanel(page);
    // 240 ms over 60 steps count as 4 ms a frame.
    return (await worked()) / steps;
  });
  const signs = await timesOf(casts, () => castByKey(page));
  await page.context().close();
  return [
    { name: 'Home: a frame of the dragged panel', median: formatMs(median(frames)), aim: '8 ms' },
    {
      name: 'Home: from the turned plate to the sign',
      median: formatMs(median(signs)),
      aim: '500 ms',
    },
  ];
}
