/*
 * Measures the work per frame while the birth dial in its sheet is turned, first by the plate and
 * then by the sky. The aim is only printed beside the median and fails nothing.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';
import { turnDial } from '../dial/turn-dial.fixture.ts';

export default async function turningBirthDial(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/natal?motion=full');
  await page.getByRole('button', { name: 'To the hour' }).click();
  await page.getByRole('button', { name: 'Keep this birth' }).click();
  await page.getByRole('button', { name: 'Open the birth sheet' }).click();
  await page.getByTestId('natal-sheet-plate').waitFor();
  // Motion left over from the opening would otherwise count in the first row.
  await page.waitForTimeout(4000);
  const rows: BenchRow[] = [];
  for (const part of ['plate', 'sky']) {
    // Watching starts anew for each part, before the turn, and is read after it.
    await watchFrames(page);
    await turnDial(page, `natal-sheet-${part}`);
    const work = median(await frameWorks(page));
    rows.push({ name: `Frame of the birth dial: ${part}`, median: formatMs(work), aim: '6 ms' });
  }
  await page.context().close();
  return rows;
}
