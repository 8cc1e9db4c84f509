/*
 * Measures the shelf with 2,000 made-up signs in a real browser: opening it, scrolling, typing in
 * its search and closing up after a wash. The helpers run their timing inside the page, so that
 * the way between the test process and the browser isn't counted. The order of the steps matters,
 * because all of them use one page: the signs are made first, and each step starts from the shelf
 * as the last one left it. The pauses between them let earlier work settle.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const frame = '16.7 ms';
const patience = { timeout: 300_000 };

/** From a tap until what it brings has been painted. */
const timeTap = (page: Page, testId: string): Promise<number> =>
  page.evaluate(async (id) => {
    const nextFrame = () => new Promise<number>(requestAnimationFrame);
    const startMs = performance.now();
    document.querySelector<HTMLElement>(`[data-testid="${id}"]`)!.click();
    const isShown = () => {
      const slip = document.querySelector('[data-slip]');
      // Being in the document isn't enough: a page that was built ahead may hold slips that are
      // still hidden.
      return slip?.checkVisibility({ visibilityProperty: true }) === true;
    };
    // At least one frame passes before the first look. The further frame after the loop lets the
    // one that showed the slip be painted before the clock is read.
    do await nextFrame();
    while (!isShown());
    await nextFrame();
    return performance.now() - startMs;
  }, testId);

/** As a finger that flings: what comes into view is built on the way. */
const scrollFrames = (page: Page, pixelsAFrame: number): Promise<number[]> =>
  page.evaluate(async (pixels) => {
    let scroller = document.querySelector('[data-testid="slip-shelf"]')!;
    // Climbs from the list to the ancestor that really scrolls. There must be one, or the climb
    // runs past the root and throws.
    while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement!;
    const times: number[] = [];
    // At 20 pixels a frame this covers up to 4,800 pixels.
    for (let count = 0; count < 240; count++) {
      scroller.scrollTop += pixels;
      times.push(await new Promise<number>(requestAnimationFrame));
    }
    // Without its first entry the list is shifted by one, so `place` points at the stamp before.
    // Stamps of 100, 117 and 133 give 17 and 16; 240 stamps give 239 frames.
    return times.slice(1).map((time, place) => time - times[place]!);
  }, pixelsAFrame);

interface KeyTimes {
  /** Until the next picture, which has the letter. */
  readonly letterMs: number;
  /** Until the shelf below has changed for the last time. */
  readonly foundMs: number;
}

/** So long a letter's effects are watched. */
const watchedMs = 800;

async function timeKey(page: Page, key: string): Promise<KeyTimes> {
  // The listener has to be in place before the key is pressed, so this call must return early.
  // That is why the promise is wrapped in an object: a bare one would be awaited here, and the key
  // it waits for would never come.
  const watch = await page.evaluateHandle((durationMs) => {
    const times = new Promise<KeyTimes>((done) => {
      const heed = ({ timeStamp }: Event) => {
        // An event's timeStamp and performance.now() count from the same start, so the wait before
        // the handler ran is included.
        const sinceKey = () => performance.now() - timeStamp;
        // A frame callback runs before painting; the timeout set in it runs after, when the
        // picture is done.
        const afterPicture = (call: () => void) => requestAnimationFrame(() => setTimeout(call));
        let letterMs = 0;
        let foundMs = 0;
        afterPicture(() => {
          letterMs = sinceKey();
        });
        // Each change overwrites the time, so the last one within the watch remains. If nothing
        // changes it stays 0.
        const changes = new MutationObserver(() =>
          afterPicture(() => {
            foundMs = sinceKey();
          }),
        );
        changes.observe(document.querySelector('[data-testid="shelf-results"]')!, {
          attributes: true,
          characterData: true,
          childList: true,
          subtree: true,
        });
        setTimeout(() => {
          changes.disconnect();
          done({ letterMs, foundMs });
        }, durationMs);
      };
      // Capturing on the window comes before the page's own handlers, and `once` keeps the watch
      // to a single key.
      addEventListener('keydown', heed, { once: true, capture: true });
    });
    return { times };
  }, watchedMs);
  await page.keyboard.press(key);
  return watch.evaluate(({ times }) => times);
}

/** Washes the first slip and watches the others close up. */
const closingFrames = (page: Page): Promise<number[]> =>
  page.evaluate(async () => {
    const nextFrame = () => new Promise<number>(requestAnimationFrame);
    const first = () => document.querySelector<HTMLElement>('[data-slip]');
    const washed = first()!;
    // The second button of a slip is the one that washes it.
    washed.querySelectorAll('button')[1]!.click();
    // Waits until another element is first, which means that the washed slip has left the page.
    // The frames are counted from then, for at least 240 ms.
    while (first() === washed) await nextFrame();
    const times = [await nextFrame()];
    while (times.at(-1)! - times[0]! < 240) times.push(await nextFrame());
    return times.slice(1).map((time, place) => time - times[place]!);
  });

export default async function shelf(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/shelf');
  await page.getByText('Make up 2,000 readings').click(patience);
  await page.getByText('2000 cards').waitFor(patience);
  await page.goto(new URL('/', page.url()).href);
  await page.getByTestId('tab-item-1').waitFor(patience);
  // The pages that nobody looks at yet are built meanwhile.
  await page.waitForTimeout(10_000);
  const openingMs = await timeTap(page, 'tab-item-1');
  await page.waitForTimeout(3000);

  const scrolling = await scrollFrames(page, 20);
  await page.getByTestId('tab-item-1').click();
  await page.waitForTimeout(1500);

  const closing: number[][] = [];
  for (let count = 0; count < 5; count++) {
    closing.push(await closingFrames(page));
    await page.waitForTimeout(1000);
  }

  await page.getByTestId('shelf-search-toggle').click();
  await page.waitForTimeout(1000);
  const keys: KeyTimes[] = [];
  // Each key is watched to the end before the next is pressed, so that the effects of two letters
  // don't mix.
  for (const key of 'river') keys.push(await timeKey(page, key));
  await page.context().close();
  // Takes the worst frame of each wash and then the middle of the five: 20, 40, 25, 30 and 22 ms
  // give 25. One odd wash can't decide the figure.
  const slowest = median(closing.map((frames) => Math.max(...frames)));
  return [
    { name: 'Open the shelf, 2,000 signs', median: formatMs(openingMs), aim: '300 ms' },
    { name: 'Scroll it: a frame', median: formatMs(median(scrolling)), aim: frame },
    {
      name: 'A key in its search',
      median: formatMs(median(keys.map(({ letterMs }) => letterMs))),
      aim: '50 ms',
    },
    {
      // The shelf fades out for 120 ms before it shows others.
      name: 'A key in its search, until what it finds is there',
      median: formatMs(median(keys.map(({ foundMs }) => foundMs))),
    },
    {
      name: 'Close up after a wash: a frame',
      median: formatMs(median(closing.flat())),
      aim: frame,
    },
    { name: 'Close up after a wash: the slowest frame', median: formatMs(slowest), aim: '33 ms' },
  ];
}
