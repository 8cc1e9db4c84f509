/*
 * Measures how long a start takes until the first thing to act on or read is there, for somebody
 * known and somebody new in turn, and gives rows for the known median and for how far the new one
 * lies above it, never below zero.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const pairs = 3;

async function startMs(bench: BrowserBench, isNew: boolean): Promise<number> {
  const page = await bench.open('/', 'trial', { isNew });
  await page.locator(isNew ? '[data-testid=intro-cast] h1' : '[data-testid=home-action]').waitFor();
  // The browser counts this from the start of the page's own navigation, so making the context is
  // not in it.
  const ms = await page.evaluate(() => performance.now());
  await page.context().close();
  return ms;
}

/** Somebody who knows the app, and somebody new, each in a browser without any of its files. */
export default async function firstStart(bench: BrowserBench): Promise<BenchRow[]> {
  const known: number[] = [];
  const fresh: number[] = [];
  while (known.length < pairs) {
    known.push(await startMs(bench, false));
    fresh.push(await startMs(bench, true));
  }
  return [
    { name: 'A first start that leads to the home screen', median: formatMs(median(known)) },
    {
      name: 'How much longer until the introduction is there',
      median: formatMs(Math.max(0, median(fresh) - median(known))),
      aim: '100 ms',
    },
  ];
}
