/*
 * Measures starts of the app in a real browser and returns rows of medians beside their aims. Each
 * round takes the stages of one start, then opens a page of its own for two casts and the script
 * size. The functions that read performance entries work with what the browser recorded, so they
 * run after the rest time.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { castByKey } from '../../../tools/run/cast-by-key.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const starts = 5;
/** Long enough for all that waits for the first screen. */
const restMs = 6000;

/** What the page asks for first; what comes along for later is not waited for. */
const firstScriptBytes = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // The page is fetched again as served, since the live document may by now hold links that
    // scripts have added.
    const html = new DOMParser().parseFromString(await (await fetch('/')).text(), 'text/html');
    const links = html.querySelectorAll<HTMLScriptElement | HTMLLinkElement>(
      'script[src], link[rel=modulepreload]',
    );
    const urls = [...links].map((link) => ('src' in link ? link.src : link.href));
    const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    // Resource entries carry full addresses, as src and href do, so the two can be compared. The
    // encoded size is that of the body before decompression.
    return entries
      .filter(({ name }) => urls.includes(name) && !/start-up|first-page/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  });

/**
 * The keys are both row names and the fields of a reading, in the order of the table. An empty aim
 * leaves that field out of its row.
 */
const stageAims = {
  'Start: the page': '200 ms',
  'Start: all is open': '800 ms',
  'Start: the first screen': '1.5 s',
  '  the plate on it': '',
  '  its longest task': '200 ms',
  '  the longest task after it': '50 ms',
  '  long tasks after it, together': '1.25 s',
} as const;
type Stage = keyof typeof stageAims;

/** When the stages of a start ended, from the marks that it sets, and how long its tasks were. */
async function readStages(): Promise<Record<Stage, number>> {
  // Serves marks and measures alike: a mark has no duration, while a measure from 300 ms that took
  // 450 ended at 750. A name without an entry throws.
  const endOf = (name: string) => {
    const { startTime, duration } = performance.getEntriesByName(name)[0]!;
    return startTime + duration;
  };
  // Buffered, so that tasks from before this observer are delivered as well.
  const tasks = await new Promise<PerformanceEntryList>((resolve) => {
    new PerformanceObserver((list) => resolve(list.getEntries())).observe({
      type: 'longtask',
      buffered: true,
    });
  });
  const shownMs = endOf('first screen');
  const durations = (isMeant: (startMs: number) => boolean) =>
    tasks.filter(({ startTime }) => isMeant(startTime)).map(({ duration }) => duration);
  // A task belongs to the side on which it starts, even if it runs past the first screen. The zero
  // in the maxima below stands in where a side has no tasks, which would otherwise give minus
  // infinity.
  const before = durations((startMs) => startMs < shownMs);
  const after = durations((startMs) => startMs >= shownMs);
  return {
    'Start: the page': endOf('first-contentful-paint'),
    'Start: all is open': endOf('ready'),
    'Start: the first screen': shownMs,
    '  the plate on it': endOf('plate'),
    '  its longest task': Math.max(0, ...before),
    '  the longest task after it': Math.max(0, ...after),
    '  long tasks after it, together': after.reduce((sum, ms) => sum + ms, 0),
  };
}

export default async function start(bench: BrowserBench): Promise<BenchRow[]> {
  const stages: Record<Stage, number>[] = [];
  const firstCasts: number[] = [];
  const laterCasts: number[] = [];
  let scriptBytes = 0;
  while (stages.length < starts) {
    stages.push(await bench.start(restMs, readStages));
    const page = await bench.open('/', 'trial');
    await page.getByTestId('home-action').waitFor();
    // Lets the work put off until after the first screen finish, so that it does not slow the
    // first cast.
    await page.waitForTimeout(restMs);
    firstCasts.push(await castByKey(page));
    laterCasts.push(await castByKey(page));
    // A size and not a time, so the last round's value is kept without a median; 153,600 bytes are
    // shown as 150 KB.
    scriptBytes = await firstScriptBytes(page);
    await page.context().close();
  }
  const names = Object.keys(stageAims) as Stage[];
  return [
    ...names.map((name) => ({
      name,
      median: formatMs(median(stages.map((stage) => stage[name]))),
      ...(stageAims[name] && { aim: stageAims[name] }),
    })),
    { name: 'The first cast after a start', median: formatMs(median(firstCasts)), aim: '200 ms' },
    { name: '  the next', median: formatMs(median(laterCasts)), aim: '130 ms' },
    {
      name: 'Compressed script of the first frame',
      median: `${Math.round(scriptBytes / 1024)} KB`,
      aim: '150 KB',
    },
  ];
}
