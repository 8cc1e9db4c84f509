import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../../tools/run/measure.ts';

export default async function choosingATimeZone(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/settings');
  await page.getByText('calendar', { exact: true }).click();
  const row = page.getByTestId('calendar-home-zone');
  const field = page.getByTestId('zone-search');
  const sinceInput = () =>
    page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - inputMs)));
        }),
    );
  await page.evaluate(() => {
    const note = () => Object.assign(window, { inputMs: performance.now() });
    for (const type of ['click', 'input']) addEventListener(type, note, true);
  });
  /** Until other zones than before have been drawn. */
  const untilFound = () =>
    page.evaluate(async () => {
      const list = () => document.querySelector('[role=radiogroup]:has([data-testid*="/"])');
      const before = list()?.textContent;
      do await new Promise(requestAnimationFrame);
      while (list()?.textContent === before);
      await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - inputMs;
    });
  const openings: number[] = [];
  const keys: number[] = [];
  const findings: number[] = [];
  for (let round = 0; round < 4; round++) {
    await row.click();
    await field.waitFor();
    openings.push(await sinceInput());
    await page.waitForTimeout(2000);
    await field.focus();
    for (const letter of 'new') {
      await page.keyboard.type(letter);
      keys.push(await sinceInput());
      await page.waitForTimeout(300);
    }
    await field.fill('');
    await page.waitForTimeout(600);
    for (const letter of 'new') {
      const found = untilFound();
      await page.keyboard.type(letter);
      findings.push(await found);
      await page.waitForTimeout(300);
    }
    await page.goBack();
    await row.waitFor();
    await page.waitForTimeout(600);
  }
  return [
    { name: 'Time zones: from tap to page', median: formatMs(median(openings)), aim: '300 ms' },
    { name: 'Time zones: a key in the search', median: formatMs(median(keys)), aim: '16 ms' },
    { name: 'Time zones: until those found show', median: formatMs(median(findings)) },
  ];
}

declare const inputMs: number;
