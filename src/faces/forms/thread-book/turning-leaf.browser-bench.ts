/*
 * Opens the desk in a browser while a leaf turns and reports the work per frame, from two readings
 * of a work clock.
 */
import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { workClock } from '../../../../tools/run/frame-works.ts';
import { formatMs } from '../../../../tools/run/measure.ts';

const measuredMs = 900;

/** The style sheet turns it: no frame asks the page for anything. */
export default async function turningLeaf(bench: BrowserBench): Promise<BenchRow[]> {
  // 14 seconds before 17:00, when the next double-hour begins and brings a new passage.
  const turning = '?bare&form=thread-book&time=2026-03-25T16:59:46';
  const page = await bench.open(`/catalogue/desk${turning}`);
  await page.setViewportSize({ width: 844, height: 390 });
  await page.getByTestId('thread-book-turning-leaf').waitFor();
  const workedMs = await workClock(page);
  const before = await workedMs();
  await page.waitForTimeout(measuredMs);
  // 900 ms hold 54 frames at 60 a second, so 108 ms of work would give 2 ms.
  const frameMs = ((await workedMs()) - before) / (measuredMs / (1000 / 60));
  await page.context().close();
  return [{ name: 'Desk: a frame of the turning leaf', median: formatMs(frameMs), aim: '6 ms' }];
}
