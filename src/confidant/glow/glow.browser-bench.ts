import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';
import { openPaperToAskOn } from '../paper-to-ask-on.fixture.ts';

/** Behind the dock of a real paper, from a question until its answer has written itself in. */
export default async function glow(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await openPaperToAskOn(bench, { name: 'lin', motion: 'full' });
  await page.waitForTimeout(2000);
  await watchFrames(page);
  await page.getByTestId('ask-suggestion-0').click();
  await page.waitForTimeout(1000);
  await frameWorks(page);
  await page.locator('[data-message^="ans"]').waitFor();
  await page.waitForTimeout(2500);
  const works = await frameWorks(page);
  await page.context().close();
  // The light takes a step on every other frame.
  const steps = works.toSorted((a, b) => b - a).slice(0, works.length / 2);
  return [
    {
      name: 'The light behind an answer: a frame',
      median: formatMs(median(steps)),
      aim: '6 ms',
    },
  ];
}
