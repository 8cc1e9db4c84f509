/*
 * Presses "Measure" on the place page and turns the table it fills into benchmark rows.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs } from '../../../tools/run/measure.ts';

/**
 * Keys must match the row names on the page exactly; other rows get the aim of 8 ms.
 */
const aims: Readonly<Record<string, string>> = { 'nearest city': '3 ms' };

/** The page measures itself, since only it can reach the cities; see `place-speed.tsx`. */
export default async function placeSpeed(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/place');
  await page.getByRole('button', { name: 'Measure' }).click();
  const rows = page.getByTestId('place-speed').getByRole('row');
  // Waiting for one row is enough, since the page adds them together.
  await rows.first().waitFor();
  const cells = await rows.evaluateAll((all) =>
    all.map((row) => [...row.querySelectorAll('td')].map((cell) => cell.textContent)),
  );
  await page.context().close();
  // `parseFloat` stops at the unit: "1.25 ms" gives 1.25.
  return cells.map(([name = '', ms = '']) => ({
    name: `Places: ${name}`,
    median: formatMs(Number.parseFloat(ms)),
    aim: aims[name] ?? '8 ms',
  }));
}
