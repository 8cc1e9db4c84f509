/*
 * Measures sync in a real browser: the first pull of a full account while the Daybook is scrolled,
 * the script time of a pass that finds nothing, and the import of a guest's readings. The quiet
 * passes go on in the page that the first pull left signed in, so that one has to come first. Each
 * part hands back finished rows, which the generator at the end yields in order.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { flinger } from '../../../tools/run/fling.ts';
import { formatMs } from '../../../tools/run/measure.ts';
import { pressTiming } from '../../../tools/run/press-timing.ts';
import { fillAccount } from './filled-account.ts';

const patience = { timeout: 300_000 };
const readingCount = 2000;
const changesPath = /records\/changes/;

/**
 * Reads the six digits from the `/standin` page of the same server. Without a match this throws,
 * so it is called only after the code field has appeared.
 */
const mailedCode = async (page: Page, email: string): Promise<string> => {
  const standIn = await (await fetch(new URL('/standin', page.url()))).text();
  return new RegExp(`${email}: <strong>(\\d{6})`).exec(standIn)![1]!;
};

/** Comes as far as the last digit of the mailed code. */
async function beginSignIn(page: Page, email: string): Promise<() => Promise<void>> {
  await page.getByTestId('tab-item-3').click(patience);
  await page.getByTestId('me-sign-in').click(patience);
  await page.getByTestId('flow-provider-email').click(patience);
  await page.getByTestId('flow-consent-agree').click(patience);
  await page.getByTestId('flow-email').fill(email);
  await page.getByTestId('flow-send').click();
  await page.getByTestId('flow-code').waitFor(patience);
  const code = await mailedCode(page, email);
  // The last step is handed back instead of taken, so that the caller can begin to listen for the
  // first request before the sign-in sets it off.
  return () => page.getByTestId('flow-code').fill(code);
}

/**
 * Flings the Daybook up and down until it says that it holds so many signs, and tells how long each
 * frame took. All that asks the page for more than that would hold it up.
 */
async function framesUntil(page: Page, caption: string): Promise<number[]> {
  // The handle leaves the object in the page, so each look at `isOver` brings over one boolean and
  // not the growing list of frames.
  const watch = await page.evaluateHandle((awaited) => {
    let title: Element | undefined;
    const frames: number[] = [];
    const watched = { frames, isOver: false };
    let lastMs = performance.now();
    const note = (nowMs: number) => {
      frames.push(nowMs - lastMs);
      lastMs = nowMs;
      // The heading is looked up until it is found and then kept, which spares a search of the
      // document in each frame.
      title ??= [...document.querySelectorAll('h1')].find(
        ({ textContent }) => textContent === 'Daybook',
      );
      watched.isOver = title?.nextElementSibling?.textContent?.includes(awaited) === true;
      if (!watched.isOver) requestAnimationFrame(note);
    };
    requestAnimationFrame(note);
    return watched;
  }, caption);
  const fling = await flinger(page);
  // Of every six flings four go one way and two go back, all of the same 360 pixels, so the list
  // moves on by two flings' worth in each round.
  for (let count = 0; !(await watch.evaluate(({ isOver }) => isOver)); count++)
    await (count % 6 < 4 ? fling(650, 290) : fling(250, 610));
  return watch.evaluate(({ frames }) => frames);
}

async function firstPull(bench: BrowserBench): Promise<{ page: Page; rows: BenchRow[] }> {
  const page = await bench.open('/');
  const email = await fillAccount(new URL(page.url()).origin, readingCount);
  // What the Daybook costs when it is opened for the first time is another measurement.
  await page.getByTestId('tab-item-1').click(patience);
  await page.waitForTimeout(5000);
  const finishSignIn = await beginSignIn(page, email);
  // Not awaited yet: the wait has to stand before the last digit is filled in, or the request
  // could pass unnoticed. The clock starts when the request goes out.
  const asked = page.waitForRequest(changesPath, patience);
  await finishSignIn();
  await asked;
  const startedMs = performance.now();
  await page.getByTestId('flow-code').waitFor({ ...patience, state: 'detached' });
  await page.getByTestId('tab-item-1').click(patience);
  await page
    .getByText(/^Daybook$/)
    .first()
    .waitFor(patience);
  // This second lies within the measured time and counts towards the 20 seconds aimed at.
  await page.waitForTimeout(1000);
  const frames = await framesUntil(page, `${readingCount} cards`);
  const wholeMs = performance.now() - startedMs;
  const rows = [
    { name: 'First pull of 2,000 readings', median: formatMs(wholeMs), aim: '20 s' },
    {
      name: '  the slowest frame of a Daybook that is scrolled meanwhile',
      median: formatMs(Math.max(...frames)),
      aim: '33 ms',
    },
    {
      name: '  its frames over 100 ms',
      median: `${frames.filter((frameMs) => frameMs > 100).length} of ${frames.length}`,
    },
  ];
  return { page, rows };
}

/** As many as one press of the button begins. */
const passes = 20;

async function quietPass(page: Page): Promise<BenchRow> {
  await page.goto(new URL('/catalogue/sync-timings', page.url()).href);
  // The first press is a warm-up; its work gets three seconds to end before the counter is read.
  await pressTiming(page, `Sync ${passes} times`);
  await page.waitForTimeout(3000);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const scriptMs = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    // The browser gives this total in seconds. The row shows its growth over the second press
    // divided by the passes, so 200 ms over 20 passes would be 10 ms for each.
    return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value;
  };
  const before = await scriptMs();
  await pressTiming(page, `Sync ${passes} times`);
  const ms = ((await scriptMs()) - before) / passes;
  return { name: 'A pass with nothing to do: scripts', median: formatMs(ms), aim: '10 ms' };
}

async function guestImport(bench: BrowserBench): Promise<BenchRow> {
  const page = await bench.open('/catalogue/sync-timings');
  const { wholeMs } = await pressTiming(page, 'Bring 1,000 readings of a guest into an account');
  await page.context().close();
  return {
    name: 'From sign-in until 1,000 readings of a guest are queued',
    median: formatMs(wholeMs),
    aim: '2 s',
  };
}

export default async function* sync(bench: BrowserBench): AsyncGenerator<BenchRow> {
  const { page, rows } = await firstPull(bench);
  yield* rows;
  yield await quietPass(page);
  // Closing the context ends the signed-in page, so it can't go on working while the guest import
  // is timed.
  await page.context().close();
  yield await guestImport(bench);
}
