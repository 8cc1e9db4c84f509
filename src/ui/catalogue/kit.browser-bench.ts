/*
 * Measures how smoothly the kit page opens a sheet and changes its skin. Each movement is started
 * several times, and `watchFrames` gathers the frame times and the layouts made meanwhile.
 * `rowsFor` then turns the runs of one movement into three rows of medians.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';

interface Run {
  readonly frameMs: readonly number[];
  readonly layouts: number;
}

const runs = 5;
const watchedMs = 300;

/**
 * The browser counts on from call to call, so only the difference between two counts tells
 * something.
 */
async function layoutCount(page: Page): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const { metrics } = await devtools.send('Performance.getMetrics');
  await devtools.detach();
  return metrics.find(({ name }) => name === 'LayoutCount')?.value ?? 0;
}

/** The frames after something has begun to move; the first one builds what will move. */
async function watchFrames(page: Page): Promise<Run> {
  const next = () =>
    page.evaluate(() => new Promise<void>((done) => requestAnimationFrame(() => done())));
  await next();
  await next();
  const before = await layoutCount(page);
  const frameMs = await page.evaluate(async (durationMs) => {
    const times: number[] = [];
    while (times.length < 2 || times.at(-1)! - times[0]! < durationMs)
      times.push(await new Promise<number>(requestAnimationFrame));
    // After `slice(1)`, `place` points at the time before: 0, 16 and 33 give 16 and 17. The loop
    // above waits for two times at least, so there is always one difference.
    return times.slice(1).map((time, place) => time - times[place]!);
  }, watchedMs);
  return { frameMs, layouts: (await layoutCount(page)) - before };
}

/**
 * Sorts a copy, as `sort` changes its array. Of an even number it takes the upper middle: 4, 1, 3,
 * 2 gives 3.
 */
const middleOf = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

function rowsFor(name: string, watched: readonly Run[]): BenchRow[] {
  const frames = watched.flatMap(({ frameMs }) => frameMs);
  // The middle of each run's worst frame, so that a single bad run does not decide the row.
  const slowest = middleOf(watched.map(({ frameMs }) => Math.max(...frameMs)));
  const layouts = middleOf(watched.map((run) => run.layouts / run.frameMs.length));
  return [
    { name: `${name}: a frame`, median: `${middleOf(frames).toFixed(1)} ms`, aim: '16.7 ms' },
    { name: `${name}: the slowest frame`, median: `${slowest.toFixed(1)} ms`, aim: '33 ms' },
    { name: `${name}: layouts a frame`, median: layouts.toFixed(1), aim: '0' },
  ];
}

export default async (bench: BrowserBench): Promise<BenchRow[]> => {
  const page = await bench.open('/catalogue/kit');
  const sheetButton = page.getByRole('button', { name: 'Sheet with a list' }).first();
  await sheetButton.waitFor();

  const sheets: Run[] = [];
  for (let run = 0; run < runs; run++) {
    await page.waitForTimeout(600);
    // Clicks inside the page, without the checks and the scrolling that Playwright's own click
    // does first.
    await sheetButton.evaluate((button) => (button as HTMLElement).click());
    sheets.push(await watchFrames(page));
    await page.keyboard.press('Escape');
  }

  await page.waitForTimeout(600);
  await page.getByText('Switches').click();
  const fades: Run[] = [];
  for (let run = 0; run < runs; run++) {
    // Two runs in a row never choose the same skin, which would leave nothing to fade.
    await page.getByLabel('Skin').selectOption(run % 2 === 0 ? 'paper' : 'jade');
    fades.push(await watchFrames(page));
    await page.waitForTimeout(600);
  }
  return [...rowsFor('Sheet opening', sheets), ...rowsFor('Skin fade', fades)];
};
