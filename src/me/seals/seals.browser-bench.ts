/*
 * Measures in a real browser how long the seal calendar takes to open and its yellow path to
 * switch, with 2,000 signs in store. The signs are made first, then the clock is set, and five
 * rounds of opening, switching on and off, and going back give the medians.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const patience = { timeout: 300_000 };

/** From a tap until what it brings has been painted. */
const timeTap = (page: Page, tapped: string, shown: string): Promise<number> =>
  page.evaluate(
    async ([tap, show]) => {
      // Both times are taken inside the page, so that the way between the test and the browser is
      // not counted.
      const startMs = performance.now();
      document.querySelector<HTMLElement>(tap!)!.click();
      do await new Promise(requestAnimationFrame);
      while (!document.querySelector(show!)?.checkVisibility());
      // Frame callbacks run before their frame is painted; one more frame means that the one with
      // the element has been.
      await new Promise(requestAnimationFrame);
      return performance.now() - startMs;
    },
    [tapped, shown],
  );

const calendar = '[data-testid="seal-open-calendar"]';
const yellowSwitch = '[data-testid="seal-yellow-path"]';

export default async function seals(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/me');
  await page.getByText('2,000 signs').click(patience);
  await page.getByTestId('me-footer').waitFor(patience);
  await page.goto(new URL('/catalogue/seals', page.url()).href);
  // When the last of them were cast.
  await page.getByLabel('It is').fill('2026-02-09T12:00', patience);
  await page.waitForTimeout(10_000);

  const openings: number[] = [];
  const switches: number[] = [];
  for (let round = 0; round < 5; round++) {
    openings.push(await timeTap(page, calendar, yellowSwitch));
    await page.waitForTimeout(1500);
    for (const state of ['true', 'false']) {
      // Waiting for the state works only if the switch starts off; each round leaves it so.
      const isSwitched = `${yellowSwitch}[aria-checked="${state}"]`;
      switches.push(await timeTap(page, yellowSwitch, isSwitched));
      await page.waitForTimeout(300);
    }
    await page.goBack();
    await page.waitForTimeout(1000);
  }
  await page.context().close();
  return [
    {
      name: 'Open the seal calendar, 2,000 signs',
      median: formatMs(median(openings)),
      aim: '300 ms',
    },
    { name: 'Switch the yellow path on', median: formatMs(median(switches)), aim: '50 ms' },
  ];
}
