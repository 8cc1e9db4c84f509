/*
 * Taps a casting button nine times in a real browser and reports the median wait until the sign's
 * heading is in the page.
 */
import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../../tools/run/measure.ts';

const casts = 9;

/** From the tap on a button that casts to the sign on screen, by the moment. */
export default async function castingSpeed(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/casting');
  const button = page.getByRole('button', { name: 'At once' });
  await button.waitFor();
  const times: number[] = [];
  for (let cast = 0; cast < casts; cast++) {
    times.push(
      await button.evaluate(async (element) => {
        // Timed inside the page, so the trip between the test process and the browser isn't
        // counted.
        const startMs = performance.now();
        (element as HTMLElement).click();
        while (!document.querySelector('[data-testid="opened-sign"]'))
          await new Promise(requestAnimationFrame);
        // Gives the sign just found one more frame to be painted.
        await new Promise(requestAnimationFrame);
        return performance.now() - startMs;
      }),
    );
    await page.getByText('Close', { exact: true }).click();
    // A sign still leaving the page would end the next wait at once.
    await page.waitForTimeout(1000);
  }
  await page.context().close();
  return [{ name: 'Casting: from tap to sign', median: formatMs(median(times)), aim: '300 ms' }];
}
