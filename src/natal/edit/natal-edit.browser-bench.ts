/*
 * Measures two things in a real browser: how long the birth page takes from the tap until its
 * plate can be touched, and how much work a frame costs while the dial turns. The opening is timed
 * several times and its median reported; the frames are watched once, in a wide window. The aims
 * are only texts beside the results, and nothing here fails when they are missed.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';
import { turnDial } from '../dial/turn-dial.fixture.ts';

const openings = 5;

/**
 * From the tap on the natal page's row until a finger would find the plate. How long painting takes
 * says more about the graphics chip.
 */
const timeOpening = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    // Has to stand inside the evaluated function, which runs in the page and can't reach this
    // module. A plate that is missing, or covered at its middle by something else, gives false.
    const isUnderFinger = (testId: string): boolean => {
      const part = document.querySelector(`[data-testid=${testId}]`);
      const { x = 0, y = 0, width = 0, height = 0 } = part?.getBoundingClientRect() ?? {};
      const hit = document.elementFromPoint(x + width / 2, y + height / 2);
      return part?.contains(hit) ?? false;
    };
    const startMs = performance.now();
    document.querySelector<HTMLElement>('[data-testid=natal-page-edit]')!.click();
    // Looks once per frame and at least one frame after the click, so the result is rounded up to
    // whole frames.
    do await new Promise(requestAnimationFrame);
    while (!isUnderFinger('birth-sky-plate'));
    return performance.now() - startMs;
  });

export default async function birthEditPage(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/natal?motion=full');
  await page.getByRole('button', { name: 'To the hour' }).click();
  await page.getByRole('button', { name: 'Keep this birth' }).click();
  await page.getByRole('button', { name: 'Open the natal page' }).click();
  const plate = page.getByTestId('birth-sky-plate');
  const times: number[] = [];
  while (times.length < openings) {
    await page.getByTestId('natal-page-edit').waitFor();
    await page.waitForTimeout(3000);
    times.push(await timeOpening(page));
    await page.waitForTimeout(1000);
    await page.keyboard.press('Escape');
    // The next round may start only when the old plate is gone; otherwise it would be found at
    // once and the time would be far too short.
    await plate.waitFor({ state: 'detached' });
  }
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.getByTestId('natal-page-edit').click();
  await plate.waitFor();
  // Lets the opening come to rest, so that its frames aren't counted among those of the turning.
  // Watching must begin before the dial is turned.
  await page.waitForTimeout(4000);
  await watchFrames(page);
  await turnDial(page, 'birth-sky-plate');
  const work = median(await frameWorks(page));
  await page.context().close();
  return [
    { name: 'Open the birth page', median: formatMs(median(times)), aim: '300 ms' },
    { name: 'Frame of the birth page: both wheels', median: formatMs(work), aim: '6 ms' },
  ];
}
