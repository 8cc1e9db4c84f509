import type { CDPSession, Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const samples = 5;

interface Taken {
  readonly wholeMs: number;
  /** How long the page itself was busy. The rest went by on workers, which nothing slows down. */
  readonly pageMs: number;
}

async function busyMs(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
}

/** Presses one of the buttons that time something, and reads what it says. */
async function press(page: Page, devtools: CDPSession, name: string): Promise<Taken> {
  const output = page.getByLabel(name, { exact: true });
  const startMs = await busyMs(devtools);
  await page.getByRole('button', { name, exact: true }).click();
  await output.filter({ hasText: 'ms' }).waitFor({ timeout: 300_000 });
  const wholeMs = Number.parseFloat((await output.textContent()) ?? '');
  const pageMs = Math.min(wholeMs, (await busyMs(devtools)) - startMs);
  return { wholeMs, pageMs };
}

export default async function readings(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/readings-timings');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const row = async (name: string, button: string, aim?: string): Promise<BenchRow> => {
    const taken: Taken[] = [];
    while (taken.length < samples) taken.push(await press(page, devtools, button));
    const whole = median(taken.map(({ wholeMs }) => wholeMs));
    const onWorkers = median(taken.map(({ wholeMs, pageMs }) => wholeMs - pageMs));
    const named = `${name} (${formatMs(onWorkers)} of it on a worker)`;
    return { name: named, median: formatMs(whole), ...(aim && { aim }) };
  };

  await press(page, devtools, 'Make up 2,000 readings');
  const rows = [
    await row('Load 10,000 records', 'Load all records', '300 ms'),
    await row('Keep a note, the first after a start', 'Keep a note, the first time'),
    await row('Keep a note', 'Keep a note'),
    await row('Search among 2,000 readings', 'Search'),
    await row('List the shelf after a write', 'List the shelf after a write'),
    await row('Prepare a photo of 12 megapixels', 'Prepare a photo'),
  ];
  await page.context().close();
  return rows;
}
