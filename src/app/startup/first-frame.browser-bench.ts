/*
 * Measures first starts of the production build in a browser: when the first frame is painted,
 * when the app's navigation appears, and how many compressed bytes of script the page names in its
 * HTML. Each start opens a page, takes the three values in that order and closes the browser
 * context. The times are reported as medians, the size from the last start.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/**
 * An odd number, so the median is a start that was really measured: the fifth of nine in order.
 */
const starts = 9;

const firstFrameMs = (page: Page): Promise<number> =>
  page.evaluate(
    () =>
      new Promise((resolve) => {
        // `buffered` also hands over paints from before the observer existed; without it, a frame
        // already shown would never be reported and the promise would stay open.
        new PerformanceObserver((list) => {
          const frame = list.getEntriesByName('first-contentful-paint')[0];
          if (frame) resolve(frame.startTime);
        }).observe({ type: 'paint', buffered: true });
      }),
  );

/** What the page asks for first; what comes along for later is not waited for. */
const firstScriptBytes = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // The HTML is fetched again because the live page may have gained scripts since. A document
    // parsed here takes the page's address as its base, so relative links come out absolute and
    // can match the resource entries.
    const html = new DOMParser().parseFromString(await (await fetch('/')).text(), 'text/html');
    const links = html.querySelectorAll<HTMLScriptElement | HTMLLinkElement>(
      'script[src], link[rel=modulepreload]',
    );
    // Link elements have no `src`, so this tells the two kinds apart.
    const urls = [...links].map((link) => ('src' in link ? link.src : link.href));
    const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    // The encoded size is the one before decompression. Files with start-up or first-page in their
    // address are left out of the sum.
    return entries
      .filter(({ name }) => urls.includes(name) && !/start-up|first-page/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  });

const appShownMs = async (page: Page): Promise<number> => {
  // The clock is read inside the page after the navigation is visible, so the time counts from the
  // start of that page's loading.
  await page.getByRole('navigation').waitFor();
  return page.evaluate(() => performance.now());
};

export default async function firstFrame(bench: BrowserBench): Promise<BenchRow[]> {
  const frames: number[] = [];
  const shown: number[] = [];
  let scriptBytes = 0;
  for (let start = 0; start < starts; start++) {
    const page = await bench.open('/', 'production');
    frames.push(await firstFrameMs(page));
    shown.push(await appShownMs(page));
    // This comes last, as its own fetch would otherwise add to the time that `appShownMs` reads.
    // Each start overwrites the value.
    scriptBytes = await firstScriptBytes(page);
    // Closing the whole context drops its cache, so the next start can't profit from this one.
    await page.context().close();
  }
  // Bytes become whole KB of 1024: 153600 gives '150 KB'.
  return [
    { name: 'First frame of a first start', median: formatMs(median(frames)), aim: '300 ms' },
    { name: 'The app after a first start', median: formatMs(median(shown)) },
    {
      name: 'Compressed script of the first frame',
      median: `${Math.round(scriptBytes / 1024)} KB`,
      aim: '150 KB',
    },
  ];
}
