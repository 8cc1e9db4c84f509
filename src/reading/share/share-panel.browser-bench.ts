/*
 * Opens the first picture in the share catalogue, switches its question option again and again,
 * and reports the median time.
 */
import { timePicture } from '#services/sharing/time-picture.fixture.ts';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/**
 * With an odd number the median is a time that was really measured.
 */
const switches = 9;

export default async function signPicture(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/share');
  await page.getByRole('main').getByRole('button').first().click();
  await page.getByTestId('share-panel-card').waitFor();
  // Work still running from the opening could otherwise count towards the first time.
  await page.waitForTimeout(4000);
  const times: number[] = [];
  while (times.length < switches) {
    times.push(await timePicture(page, 'share-with-question', 'share-panel-card'));
    await page.waitForTimeout(1000);
  }
  await page.context().close();
  return [
    { name: "A sign's picture after a switch", median: formatMs(median(times)), aim: '50 ms' },
  ];
}
