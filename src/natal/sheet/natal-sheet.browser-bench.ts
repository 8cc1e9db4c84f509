import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** Turns a part of the dial to and fro, as a finger would. */
const turn = (page: Page, testId: string): Promise<void> =>
  page.evaluate(async (testId) => {
    const part = document.querySelector<HTMLElement>(`[data-testid=${testId}]`)!;
    const { left, top, width } = part.getBoundingClientRect();
    part.setPointerCapture = () => {};
    const startMs = performance.now();
    for (let type = 'pointerdown'; type !== ''; ) {
      const seconds = (performance.now() - startMs) / 1000;
      const clientX = left + width / 2 + 0.3 * width * Math.sin(5 * seconds);
      const place = { pointerId: 1, clientX, clientY: top + 45, bubbles: true };
      part.dispatchEvent(new PointerEvent(type, place));
      await new Promise((resolve) => setTimeout(resolve, 8));
      type = type === 'pointerup' ? '' : seconds > 3 ? 'pointerup' : 'pointermove';
    }
  }, testId);

export default async function turningBirthDial(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/natal?motion=full');
  await page.getByRole('button', { name: 'To the hour' }).click();
  await page.getByRole('button', { name: 'Keep this birth' }).click();
  await page.getByRole('button', { name: 'Open the birth sheet' }).click();
  await page.getByTestId('natal-sheet-plate').waitFor();
  await page.waitForTimeout(4000);
  const rows: BenchRow[] = [];
  for (const part of ['plate', 'sky']) {
    await watchFrames(page);
    await turn(page, `natal-sheet-${part}`);
    const work = median(await frameWorks(page));
    rows.push({ name: `Frame of the birth dial: ${part}`, median: formatMs(work), aim: '6 ms' });
  }
  await page.context().close();
  return rows;
}
