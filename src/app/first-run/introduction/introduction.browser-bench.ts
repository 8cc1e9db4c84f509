/*
 * Measures in a browser how long the frames of the three introduction scenes take, and gives one
 * row with the median for each. It opens the introduction from the settings and goes on from scene
 * to scene on the same page.
 */
import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../../tools/run/measure.ts';

const sceneMs = 3200;

/**
 * The order counts: each opener is clicked on what the scene before it left open.
 */
const scenes = [
  { name: 'cast', opener: 'settings-introduction', page: 'intro-cast' },
  { name: 'read and asked about', opener: 'intro-next', page: 'intro-read_ask' },
  { name: 'kept', opener: 'intro-next', page: 'intro-record' },
];

export default async function introduction(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/', 'trial');
  await page.getByTestId('tab-item-3').click();
  await page.getByTestId('me-settings').click();
  await page.getByTestId('settings-introduction').waitFor();
  await watchFrames(page);
  const rows: BenchRow[] = [];
  for (const { name, opener, page: shown } of scenes) {
    await page.getByTestId(opener).click();
    await page.getByTestId(shown).locator('canvas').first().waitFor();
    // This result is dropped; the row is made from the call after the wait.
    await frameWorks(page);
    await page.waitForTimeout(sceneMs);
    rows.push({
      name: `Introduction: a frame of a card being ${name}`,
      median: formatMs(median(await frameWorks(page))),
      aim: '6 ms',
    });
  }
  await page.context().close();
  return rows;
}
