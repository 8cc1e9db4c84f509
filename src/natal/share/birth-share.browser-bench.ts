/*
 * Measures how long the picture of a sky takes to appear after its share button is used. It enters
 * a birth known to the hour on a catalogue page, opens the edit page, then times several openings
 * in the same page and reports their median.
 */
import { timePicture } from '#services/sharing/time-picture.fixture.ts';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/**
 * An odd count, so the median is a time that was really measured.
 */
const openings = 5;

export default async function skyPicture(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/natal?motion=full');
  await page.getByRole('button', { name: 'To the hour' }).click();
  await page.getByRole('button', { name: 'Keep this birth' }).click();
  await page.getByRole('button', { name: 'Open the edit page' }).click();
  await page.getByTestId('birth-sky-share').waitFor();
  const times: number[] = [];
  while (times.length < openings) {
    // The pause comes before the timing starts and isn't part of it.
    await page.waitForTimeout(3000);
    times.push(await timePicture(page, 'birth-sky-share', 'birth-share-sheet'));
    await page.waitForTimeout(1000);
    // Closes the sheet, so that the next round opens it afresh.
    await page.keyboard.press('Escape');
  }
  await page.context().close();
  return [
    {
      name: "From the share chip to the sky's picture",
      median: formatMs(median(times)),
      aim: '500 ms',
    },
  ];
}
