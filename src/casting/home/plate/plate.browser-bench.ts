/*
 * Measures the catalogue's plate page in a real browser: the work per frame while the plate turns
 * and while coins fly, and the heap that a minute of turning leaves behind. The order of steps
 * matters, since the coins must be in the hand before a throw does anything.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../../tools/run/measure.ts';

const frameAim = '6 ms';
const spinMs = 60_000;

/** Turns the plate back, which charges nothing, so that it never casts. */
const spin = (page: Page, durationMs: number): Promise<void> =>
  page.evaluate(async (durationMs) => {
    const plate = document.querySelector<HTMLElement>('[data-testid=home-plate]')!;
    const { left, top, width, height } = plate.getBoundingClientRect();
    // Made-up events belong to no active pointer, for which the browser's own method would throw.
    plate.setPointerCapture = () => {};
    const endMs = performance.now() + durationMs;
    // The type runs from `pointerdown` through many `pointermove` to one `pointercancel`, and the
    // empty string then ends the loop. Each step of 0.05 radians at radius 130 moves the pointer
    // about 6.5 pixels.
    for (let angle = 0, type = 'pointerdown'; type !== ''; angle -= 0.05) {
      const event = {
        pointerId: 1,
        clientX: left + width / 2 + 130 * Math.cos(angle),
        clientY: top + height / 2 + 130 * Math.sin(angle),
      };
      plate.dispatchEvent(new PointerEvent(type, event));
      await new Promise((resolve) => setTimeout(resolve, 16));
      const isOver = performance.now() > endMs;
      type = type === 'pointercancel' ? '' : isOver ? 'pointercancel' : 'pointermove';
    }
  }, durationMs);

/**
 * Collects garbage first, so that the figure counts what is still held and not what merely awaits
 * collection.
 */
async function usedMegabytes(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  await devtools.detach();
  return usedSize / 2 ** 20;
}

export default async function turningPlate(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/plate?motion=full');
  await page.getByTestId('home-plate').waitFor();
  await page.waitForTimeout(3000);
  await watchFrames(page);
  await spin(page, 5000);
  const turning = median(await frameWorks(page));

  // Taken after the first spin, so that whatever is set up once on turning isn't counted as
  // growth.
  const before = await usedMegabytes(page);
  await spin(page, spinMs);
  const grown = (await usedMegabytes(page)) - before;

  await page.getByRole('button', { name: 'Coins' }).click();
  await page.waitForTimeout(2000);
  await frameWorks(page);
  await page.getByRole('button', { name: 'Throw' }).click();
  // Just outlasts the toss of 1250 ms in `SampleCoins`.
  await page.waitForTimeout(1300);
  const throwing = median(await frameWorks(page));
  await page.context().close();

  return [
    { name: 'Frame of the turning, lit plate', median: formatMs(turning), aim: frameAim },
    { name: 'Frame of a coin throw', median: formatMs(throwing), aim: frameAim },
    {
      name: 'Memory grown in a minute of spinning',
      median: `${grown.toFixed(1)} MB`,
      aim: '1 MB',
    },
  ];
}
