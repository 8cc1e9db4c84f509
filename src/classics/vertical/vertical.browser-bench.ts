/*
 * Opens the catalogue page for columns, presses its Measure button and turns each row of the
 * resulting table into a bench row of name, median and aim.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs } from '../../../tools/run/measure.ts';

/**
 * Matched to the table's rows by place, so the order here must follow the order there.
 */
const aims = ['20 ms', '6 ms'];

/** The page measures itself, since what is timed are plain functions; see `column-speed.tsx`. */
export default async function columnSpeed(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/vertical');
  await page.getByRole('button', { name: 'Measure' }).click();
  const rows = page.getByTestId('column-speed').getByRole('row');
  // `evaluateAll` takes the rows it finds without waiting, so a first row has to be there before
  // the cells are read.
  await rows.first().waitFor();
  const cells = await rows.evaluateAll((all) =>
    all.map((row) => [...row.querySelectorAll('td')].map((cell) => cell.textContent)),
  );
  await page.context().close();
  return cells.map(([name = '', ms = ''], place) => ({
    name,
    median: formatMs(Number.parseFloat(ms)),
    aim: aims[place],
  }));
}
