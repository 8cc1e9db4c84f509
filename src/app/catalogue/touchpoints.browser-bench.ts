/*
 * Measures how long the touchpoints take to set up: it restarts them on their catalogue page, then
 * reads the browser's own timings and reports the first apart from the median of the others.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const starts = 15;

export default async function touchpoints(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/touchpoints');
  const start = page.getByRole('button', { name: 'Close and open the app' });
  // The manifest of the first start is there for the others.
  await start.waitFor({ timeout: 300_000 });
  await page.waitForTimeout(3000);
  for (let round = 0; round < starts; round++) {
    await start.click();
    await page.waitForTimeout(200);
  }
  // The page's timeline keeps the entries in order of time, so index 0 is the first set-up.
  const durations = await page.evaluate(() =>
    performance.getEntriesByName('touchpoints').map(({ duration }) => duration),
  );
  await page.context().close();
  return [
    {
      name: 'Set up what tells of new versions',
      median: formatMs(median(durations.slice(1))),
      aim: '10 ms',
    },
    { name: 'The same for the first time', median: formatMs(durations[0]!), aim: '10 ms' },
  ];
}
