/*
 * Times the work on 2,000 made-up readings by pressing buttons on a page of the catalogue. The
 * readings are made once and stay through the reloads, so the order of presses matters: what is to
 * be measured cold comes before anything that repeats it. Most rows give the median of five
 * presses, some beside the time they aim at.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';
import { pressTiming as press, type Taken } from '../../../tools/run/press-timing.ts';

const samples = 5;

export default async function readings(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/readings-timings');
  await press(page, 'Make up 2,000 readings');
  const starts: number[] = [];
  // A reload before each press makes every sample a first run on a fresh page.
  while (starts.length < samples) {
    await page.reload();
    starts.push((await press(page, 'Compute what the home screen needs')).wholeMs);
  }
  // Pressed once and without a median, because a second press would no longer find the code cold.
  // The same goes for the first note.
  const coldShelf = await press(page, 'Compute the shelf');
  const firstNote = await press(page, 'Keep a note');

  // The two medians are taken apart from each other, so they may come from different presses.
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
  // Queued just before the pages of 200 are measured, so that those have an import to compete
  // with.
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
