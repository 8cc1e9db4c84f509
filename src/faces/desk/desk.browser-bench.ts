/*
 * Measures the desk in a browser: the time from the change of posture to the first face, and the
 * work on a frame while the calendar tears a page. The first page is closed before the second
 * opens, so that the two don't run side by side.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const onItsSide = { width: 844, height: 390 };
const foldings = 5;

/** From the moment at which the phone is half open until its clock is painted. */
async function firstFaceMs(page: Page): Promise<number> {
  // The posture is overridden through the DevTools protocol, which Playwright offers for Chromium
  // alone.
  const devtools = await page.context().newCDPSession(page);
  const hold = (type: 'folded' | 'continuous') =>
    devtools.send('Emulation.setDevicePostureOverride', { posture: { type } });
  const fold = async () => {
    // The listener has to be there before the posture changes. The promise is left on the window,
    // not returned, because evaluate would wait for it and the folding would never come.
    await page.evaluate(() => {
      const { devicePosture } = navigator as unknown as { devicePosture: EventTarget };
      const faceMs = new Promise<number>((resolve) => {
        const watch = async () => {
          const startMs = performance.now();
          // Looks once a frame for the canvas, so the result is no finer than the frame rate.
          do await new Promise(requestAnimationFrame);
          while (!document.querySelector('[data-testid=chen-wheel-live] canvas'));
          resolve(performance.now() - startMs);
        };
        // Unfolding is a change too and must not start another watch.
        devicePosture.addEventListener('change', watch, { once: true });
      });
      Object.assign(window, { faceMs });
    });
    await hold('folded');
    const ms = await page.evaluate(() => (window as unknown as { faceMs: number }).faceMs);
    // Half a second outlasts the desk's fade of 240 ms, so each folding starts from a settled
    // page.
    await page.waitForTimeout(500);
    await hold('continuous');
    await page.waitForTimeout(500);
    return ms;
  };
  // The first time, the desk is fetched.
  await fold();
  const times: number[] = [];
  while (times.length < foldings) times.push(await fold());
  return median(times);
}

/** How long the page works on a frame while a face moves to its next state. */
async function frameMs(page: Page, durationMs: number): Promise<number> {
  // What moves is made ready first.
  await page.waitForTimeout(100);
  // This reading is dropped; the median is taken from the one after the wait.
  await frameWorks(page);
  await page.waitForTimeout(durationMs);
  const works = await frameWorks(page);
  // Without any frame there is no median, so 0 may also mean that nothing was recorded.
  return works.length > 0 ? median(works) : 0;
}

export default async function* desk(bench: BrowserBench): AsyncGenerator<BenchRow> {
  const home = await bench.open('/', 'trial');
  await home.setViewportSize(onItsSide);
  await home.getByTestId('home-action').waitFor();
  await home.waitForTimeout(3000);
  const firstMs = await firstFaceMs(home);
  yield {
    name: 'Desk: from the posture to the first face',
    median: formatMs(firstMs),
    aim: '300 ms',
  };
  await home.context().close();

  // The chosen time runs on from 22:59:46 and reaches 23:00 after 14 seconds. `bare` leaves out
  // the controls of the catalogue page.
  const tearing = '?bare&form=tear-calendar&time=2026-03-25T22:59:46';
  const calendar = await bench.open(`/catalogue/desk${tearing}`);
  await calendar.setViewportSize(onItsSide);
  await calendar.getByTestId('lianpan-background').waitFor();
  await watchFrames(calendar);
  // nth counts from 0, so the measuring begins once a third canvas is there.
  await calendar.locator('[data-testid=tear-calendar-paper] canvas').nth(2).waitFor();
  const tearMs = await frameMs(calendar, 700);
  yield { name: 'Desk: a frame of the tearing page', median: formatMs(tearMs), aim: '6 ms' };
  await calendar.context().close();
}
