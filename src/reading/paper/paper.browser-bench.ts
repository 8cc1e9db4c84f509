import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const rounds = 5;

/** The time from a tap until the paper's card is larger than the card it came from. */
const firstMove = (button: Element) =>
  new Promise<number>((resolve) => {
    const startMs = performance.now();
    let width: number | undefined;
    const look = () => {
      const ground = document.querySelector('[data-testid="paper-sign-card"]');
      const now = ground?.getBoundingClientRect().width;
      if (now !== undefined && width !== undefined && now > width)
        resolve(performance.now() - startMs);
      else {
        width ??= now;
        requestAnimationFrame(look);
      }
    };
    (button as HTMLElement).click();
    requestAnimationFrame(look);
  });

export default async function unfoldingPaper(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/sign-viewer?motion=full');
  const slip = page.getByTestId('open-viewer').nth(1);
  await slip.waitFor();
  await slip.evaluate((button) => (button as HTMLElement).click());
  const read = page.getByTestId('sign-act-读');
  await read.waitFor();
  await page.waitForTimeout(2000);
  await watchFrames(page);
  const works: number[] = [];
  const waits: number[] = [];
  for (let round = 0; round < rounds; round++) {
    await frameWorks(page);
    const waitMs = await read.evaluate(firstMove);
    await page.waitForTimeout(900);
    const frames = await frameWorks(page);
    await page.keyboard.press('Escape');
    await page.waitForTimeout(900);
    // The first round also fetches fonts and files.
    if (round === 0) continue;
    waits.push(waitMs);
    works.push(...frames);
  }
  return [
    { name: 'Paper unfolding: a frame', median: formatMs(median(works)), aim: '6 ms' },
    { name: 'Tap on 读 to the first move', median: formatMs(median(waits)), aim: '100 ms' },
  ];
}
