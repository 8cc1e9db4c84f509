/*
 * Times in a real browser how long people wait after a tap for the gallery, for a picture in
 * another skin and for sharing. The generator opens the catalogue's page, measures the gallery
 * several times, then opens style h and leaves that preview to `skinTimes` before it shares. The
 * order counts: the skins can only be tapped while the preview is open, and the browser's sharing
 * must be replaced before the save button is tapped.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const runs = 3;

/** From a tap until something is drawn. */
const fromTap = (page: Page, tapped: string, isThere: string): Promise<number> =>
  page.evaluate(
    async ([tapped, isThere]) => {
      // The clock runs inside the page, so the way between the test process and the browser isn't
      // counted.
      const startMs = performance.now();
      document.querySelector<HTMLElement>(`[data-testid="${tapped}"]`)!.click();
      // At least one frame passes before the first check, and later checks come once a frame, so
      // times are only as fine as frames. The condition travels as source text because a function
      // can't be passed as an argument to `evaluate`.
      do await new Promise(requestAnimationFrame);
      while (!new Function(`return ${isThere}`)());
      return performance.now() - startMs;
    },
    [tapped, isThere] as const,
  );

/**
 * The canvas has fewer pixels while its picture is rough, so its width tells rough from sharp.
 */
const shownWidth = `document.querySelector('[data-testid="wallpaper-frame"] canvas').width`;

async function skinTimes(page: Page): Promise<readonly BenchRow[]> {
  const rough: number[] = [];
  const sharp: number[] = [];
  // The skin that it opens in is there already.
  const skins = ['paper', 'jade', 'cinnabar', 'azure'];
  // Must be read before the first tap, while the settled picture still shows the full width.
  const sharpWidth = await page.evaluate<number>(shownWidth);
  for (const skin of skins) {
    const tapped = `wallpaper-skin-${skin}`;
    const roughMs = await fromTap(page, tapped, `${shownWidth} < ${sharpWidth}`);
    // The same button is tapped again and the clock starts anew once the rough picture is there.
    // The two times therefore add up: 120 ms and then 300 ms make 420 ms until it is sharp.
    const restMs = await fromTap(page, tapped, `${shownWidth} === ${sharpWidth}`);
    rough.push(roughMs);
    sharp.push(roughMs + restMs);
    await page.waitForTimeout(3000);
  }
  return [
    { name: 'Another skin, roughly', median: formatMs(median(rough)), aim: '150 ms' },
    { name: '… and sharp', median: formatMs(median(sharp)), aim: '600 ms' },
  ];
}

export default async function* gallery(bench: BrowserBench): AsyncGenerator<BenchRow> {
  const page = await bench.open('/catalogue/gallery');
  const openings: number[] = [];
  while (openings.length < runs) {
    await page.getByTestId('open-gallery').waitFor();
    // It is enough that the thumbnail's element exists; its picture may still be missing.
    const isThere = `document.querySelector('[data-testid="wallpaper-thumb-H-0"]')`;
    openings.push(await fromTap(page, 'open-gallery', isThere));
    await page.waitForTimeout(1000);
    await page.keyboard.press('Escape');
    await page.waitForTimeout(1000);
  }
  const opening = formatMs(median(openings));
  yield {
    name: 'From the tap to the gallery with its placeholders',
    median: opening,
    aim: '300 ms',
  };

  // No real share sheet opens. The replaced `share` sets `data-shared` to an empty text on the
  // body, which is what the last measurement waits for.
  await page.evaluate(() => {
    navigator.canShare = () => true;
    navigator.share = async () => void document.body.setAttribute('data-shared', '');
  });
  await page.getByTestId('open-h').click();
  await page.waitForTimeout(6000);
  yield* await skinTimes(page);

  const sharing = await fromTap(page, 'wallpaper-save', `document.body.dataset.shared === ''`);
  yield { name: 'From the tap to the share sheet', median: formatMs(sharing), aim: '100 ms' };
  await page.context().close();
}
