/*
 * Opens the catalogue page, presses its button and turns the data attributes of the rows into
 * bench results.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs } from '../../../tools/run/measure.ts';

/** The page measures itself, since only it has a canvas; see `figure-speed.tsx`. */
export default async function figureSpeed(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/figures');
  page.setDefaultTimeout(300_000);
  await page.getByRole('button', { name: 'Measure' }).click();
  const rows = page.getByTestId('figure-speed').getByRole('listitem');
  // One row is enough to wait for, because FigureSpeed sets them all at once.
  await rows.first().waitFor();
  const figures = await rows.evaluateAll((all) =>
    all.map((row) => ({ ...(row as HTMLElement).dataset })),
  );
  await page.context().close();
  // The large hexagram is known by how its name begins in figure-speed.tsx; under another name it
  // would get the aim of 6 ms.
  return figures.map(({ name = '', ms = '' }) => ({
    name: `Figures: ${name}`,
    median: formatMs(Number.parseFloat(ms)),
    aim: name.startsWith('the layers') ? '30 ms' : '6 ms',
  }));
}
