/*
 * Measures how long the answers page of the catalogue takes to store a question. It drives the
 * page like a user but reads the figure that the page measured itself, so the time of clicks and
 * polling doesn't count.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const samples = 7;

/** From the tap to the question that no crash can take any more. */
export default async function answers(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/answers');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await press('Sign in as lin');
  await page.getByText('Signed in').waitFor();
  await press('Keep 泰 3');
  await press('Agree');
  // Sending fails while access isn't granted, so the first question waits for this.
  await page.getByText('One may ask.').waitFor();
  const kept = page.getByLabel('Kept within');
  const taken: number[] = [];
  while (taken.length < samples) {
    // The old figure is read before sending, because its change is the sign that a new sample is
    // there.
    const before = await kept.textContent();
    await page.getByLabel('Question').fill('What now?');
    await press('Send');
    while ((await kept.textContent()) === before) await page.waitForTimeout(50);
    // Reads the number at the front, so '12.3 ms' becomes 12.3.
    taken.push(Number.parseFloat((await kept.textContent()) ?? ''));
  }
  await page.context().close();
  return [{ name: 'Keep a question to be sent', median: formatMs(median(taken)), aim: '50 ms' }];
}
