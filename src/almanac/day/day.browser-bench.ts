/*
 * Times the day's page in a real browser: the usual frame of a slowly pushed sky, the worst frame
 * on the way into new days, and the span from a tap on the home screen to the painted day.
 * Watching of frames starts before the first push, and each push is followed by a reading of its
 * frames. The opening comes last because it leaves the page for the home screen.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** Pushes the sky along with a mouse, so slowly that it stays on its day, or through midnights. */
const push = (page: Page, pixelsAFrame: number, frames: number): Promise<void> =>
  page.evaluate(
    async ([pixels, count]) => {
      // This function runs inside the page and can't see variables of the bench, so the distance
      // and the count are handed over as arguments.
      const sky = document.querySelector('[data-testid=day-sky-canvas]')!;
      const send = (type: string, x: number) => {
        const place = { clientX: x, clientY: 120, pointerType: 'mouse', button: 0, bubbles: true };
        sky.dispatchEvent(new PointerEvent(type, place));
      };
      send('pointerdown', 20);
      // One move is sent about every 16 ms, near the pace of a 60 Hz screen. The slow push covers
      // 120 times 0.8, or 96 pixels; a fast one covers 390.
      for (let frame = 0; frame < count; frame++) {
        send('pointermove', 20 + frame * pixels);
        await new Promise((resolve) => setTimeout(resolve, 16));
      }
      send('pointerup', 20 + count * pixels);
    },
    [pixelsAFrame, frames] as const,
  );

/** From the tap on the home screen until the day is painted. */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // The clock is started within the page, so the way between the bench and the browser isn't
    // counted.
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid=home-fact-day]')!.click();
    while (!document.querySelector('[data-testid=day-body]'))
      await new Promise(requestAnimationFrame);
    // The body is in the document before it is painted, so one more frame is awaited.
    await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });

export default async function dayPage(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/day/2026-03-20');
  await page.getByTestId('day-body').waitFor({ timeout: 120_000 });
  await page.waitForTimeout(3000);
  await watchFrames(page);
  await push(page, 0.8, 120);
  const pushed = median(await frameWorks(page));
  const newDays: number[] = [];
  for (let day = 0; day < 8; day++) {
    await push(page, 39, 10);
    // The slowest frame stands for the whole push. The median over eight pushes then keeps a
    // single outlier from deciding the result.
    newDays.push(Math.max(...(await frameWorks(page))));
    await page.waitForTimeout(800);
    // This reading is thrown away, so that frames from the pause don't count towards the next
    // push.
    await frameWorks(page);
  }
  page.setDefaultTimeout(120_000);
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('home-panel-handle').press('End');
  await page.getByTestId('home-tile-pillars').click();
  await page.getByTestId('home-fact-day').waitFor();
  await page.waitForTimeout(3000);
  const openingMs = await timeOpening(page);
  await page.context().close();
  return [
    { name: 'Frame of the pushed sky', median: formatMs(pushed), aim: '6 ms' },
    { name: 'First frame in a new day', median: formatMs(median(newDays)), aim: '12 ms' },
    { name: 'From a tap to the day', median: formatMs(openingMs), aim: '300 ms' },
  ];
}
