/*
 * Measures in a real page how long a card's front takes to lay out, and how much work its
 * movements put into a frame. The first part reads a measure that the card's catalogue page
 * records itself; the second drives the viewer by clicks, keys and mouse while frames are watched.
 * Medians become the rows, so a single slow frame weighs little.
 */
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { frameWorks, watchFrames } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** What a frame leaves for the page when the screen shows sixty a second. */
const frameAim = '8 ms';
const newCards = 64;

/** Each hexagram has words of its own, which no card before it has laid out. */
async function newFront(bench: BrowserBench): Promise<BenchRow> {
  const page = await bench.open('/catalogue/card');
  const hexagram = page.getByRole('combobox').first();
  await hexagram.waitFor();
  // Late letters have the card laid out once more.
  await page.waitForTimeout(3000);
  const times: number[] = [];
  for (let number = 1; number <= newCards; number++) {
    // Old measures must go first, since the entry read below is the first one of that name.
    await page.evaluate(() => performance.clearMeasures());
    await hexagram.selectOption(`${number}`);
    times.push(await page.evaluate(() => performance.getEntriesByName('card front')[0]!.duration));
  }
  await page.context().close();
  return {
    name: 'The front of a new card, laid out',
    median: formatMs(median(times)),
    aim: '16 ms',
  };
}

async function movingCards(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/sign-viewer?motion=full');
  const slip = page.getByTestId('open-viewer').nth(1);
  await slip.waitFor();
  await page.waitForTimeout(1000);
  await watchFrames(page);
  const card = page.locator('[data-card="current"]');

  // Runs a movement four times and takes the median over the frames of the last three. What
  // frameWorks gives before the run is thrown away.
  async function measured(name: string, run: () => Promise<void>): Promise<BenchRow> {
    const works: number[] = [];
    for (let round = 0; round < 4; round++) {
      await frameWorks(page);
      await run();
      // The first round also fetches fonts and files.
      if (round > 0) works.push(...(await frameWorks(page)));
    }
    return { name: `${name}: a frame`, median: formatMs(median(works)), aim: frameAim };
  }

  const opening = await measured('Card opening', async () => {
    await slip.evaluate((button) => (button as HTMLElement).click());
    await card.waitFor();
    await page.waitForTimeout(450);
    // Closes the card again so that the next round can open it; the closing frames count as well.
    await page.keyboard.press('Escape');
    await page.waitForTimeout(600);
  });

  // Opened once more and left open, as turning, paging and soaking all need a card on the screen.
  await slip.evaluate((button) => (button as HTMLElement).click());
  await card.waitFor();
  await page.waitForTimeout(1500);
  const turning = await measured('Card turning', async () => {
    await page.keyboard.press('Enter');
    await page.waitForTimeout(700);
  });
  // Kept outside the rounds, so that they go right, left, right, left.
  let key = 'ArrowRight';
  const paging = await measured('Paging', async () => {
    await page.keyboard.press(key);
    key = key === 'ArrowRight' ? 'ArrowLeft' : 'ArrowRight';
    await page.waitForTimeout(700);
  });
  const soaking = await measured('Soaking', async () => {
    // The pointer has to lie over the card before it is pressed and held.
    await page.mouse.move(180, 350);
    await page.mouse.down();
    await page.waitForTimeout(1400);
    await page.mouse.up();
    await page.waitForTimeout(900);
  });
  return [opening, turning, paging, soaking];
}

export default async function* cards(bench: BrowserBench): AsyncGenerator<BenchRow> {
  yield await newFront(bench);
  yield* await movingCards(bench);
}
