import type { Page } from 'playwright';

/** Notes how long the page works on each of its frames. */
export const watchFrames = (page: Page): Promise<void> =>
  page.evaluate(() => {
    const ask = window.requestAnimationFrame.bind(window);
    const works: number[] = [];
    Object.assign(window, { works });
    window.requestAnimationFrame = (callback) =>
      ask((nowMs) => {
        const startedMs = performance.now();
        callback(nowMs);
        works.push(performance.now() - startedMs);
      });
  });

/** What was noted since the last call, in milliseconds. */
export const frameWorks = (page: Page): Promise<number[]> =>
  page.evaluate(() => (window as unknown as { works: number[] }).works.splice(0));

/** Tells how long the page has worked on anything until now: script, styles, layout and paint. */
export async function workClock(page: Page): Promise<() => Promise<number>> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
  };
}
