import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** Behind the dock of a real paper, from a question until its answer has written itself in. */
export default async function glow(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/answers?motion=full');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await press('Sign in as lin');
  await page.getByText('Signed in').waitFor();
  await press('Agree');
  await press('Keep 泰 3');
  await page.getByText('One may ask.').waitFor();
  await page.goto(new URL('/catalogue/sign-viewer?motion=full', page.url()).href);
  await page.getByTestId('open-viewer').first().click();
  await page.getByTestId('sign-act-问').click();
  await page.getByTestId('ask-conversation').waitFor();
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
