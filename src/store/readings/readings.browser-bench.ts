import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const samples = 5;

interface Taken {
  readonly wholeMs: number;
  /** The part that did not keep the page busy; it went by on workers, which nothing slows down. */
  readonly elsewhereMs: number;
}

/** Presses one of the buttons that time something, and reads what it says. */
async function press(page: Page, name: string): Promise<Taken> {
  const output = page.getByLabel(name, { exact: true });
  await page.getByRole('button', { name, exact: true }).click({ timeout: 300_000 });
  await output.filter({ hasText: 'ms' }).waitFor({ timeout: 300_000 });
  const [wholeMs = 0, blockedMs = 0] = ((await output.textContent()) ?? '')
    .split(',')
    .map((part) => Number.parseFloat(part.replace(/^\D+/, '')));
  return { wholeMs, elsewhereMs: Math.max(0, wholeMs - blockedMs) };
}

export default async function readings(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/readings-timings');
  await press(page, 'Make up 2,000 readings');
  const starts: number[] = [];
  while (starts.length < samples) {
    await page.reload();
    starts.push((await press(page, 'Compute what the home screen needs')).wholeMs);
  }
  const coldShelf = await press(page, 'Compute the shelf');
  const firstNote = await press(page, 'Keep a note');

  async function taken(button: string): Promise<Taken> {
    const all: Taken[] = [];
    while (all.length < samples) all.push(await press(page, button));
    return {
      wholeMs: median(all.map(({ wholeMs }) => wholeMs)),
      elsewhereMs: median(all.map(({ elsewhereMs }) => elsewhereMs)),
    };
  }

  const load = await taken('Load all records');
  // The shelf is computed anew after a load.
  await press(page, 'Compute the shelf');
  const note = await taken('Keep a note');
  const search = await taken('Search');
  const shelf = await taken('List the shelf after a write');
  const photo = await taken('Prepare a photo');
  await press(page, 'Queue an import of 4,300 records');
  const pulled = await taken('Take in a page of 200 records');
  await page.context().close();
  return [
    { name: 'Load 10,000 records', median: formatMs(load.wholeMs), aim: '300 ms' },
    { name: '  of it on the worker', median: formatMs(load.elsewhereMs) },
    {
      name: 'Compute what a start needs of 2,000 signs',
      median: formatMs(median(starts)),
      aim: '50 ms',
    },
    { name: 'Compute all of them, on cold code', median: formatMs(coldShelf.wholeMs) },
    { name: 'Keep a note, the first after a start', median: formatMs(firstNote.wholeMs) },
    { name: 'Keep a note', median: formatMs(note.wholeMs) },
    { name: 'Search among 2,000 readings', median: formatMs(search.wholeMs), aim: '16 ms' },
    { name: 'List the shelf after a write', median: formatMs(shelf.wholeMs) },
    { name: 'Prepare a photo of 12 megapixels', median: formatMs(photo.wholeMs) },
    { name: '  of it on the worker', median: formatMs(photo.elsewhereMs) },
    {
      name: 'Take in a page of 200 records while an import waits',
      median: formatMs(pulled.wholeMs),
      aim: '100 ms',
    },
  ];
}
