/*
 * Measures how much work a frame costs while the drawer is dragged. It opens the catalogue's
 * drawer page, taps a citation, and sends synthetic touches from inside the page, one move per
 * animation frame. Each round subtracts an equal run without moves, and the median of five rounds
 * is reported.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { workClock } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

/** Moves a finger on the drawer on each frame: up, and down to where it began. */
const drag = (page: Page, pixelsEach: number): Promise<number> =>
  page.evaluate(async (pixelsEach) => {
    // This function runs in the page and sees nothing of the module around it, hence the step size
    // as an argument.
    const panel = document.querySelector('[data-testid=classics-drawer]')!;
    const frames = 60;
    let clientY = 600;
    const touch = (type: string) => {
      const finger = new Touch({ identifier: 1, target: panel, clientX: 200, clientY });
      // A lifted finger is no longer among the touches, only among the changed ones.
      const touches = type === 'touchend' ? [] : [finger];
      const changedTouches = [finger];
      const options = { touches, changedTouches, cancelable: true, bubbles: true };
      panel.dispatchEvent(new TouchEvent(type, options));
    };
    touch('touchstart');
    for (let frame = 0; frame < frames; frame++) {
      await new Promise(requestAnimationFrame);
      // With steps of 9 the finger goes from 600 up to 330 in 30 frames, and back to 600 in the
      // other 30.
      clientY += frame < frames / 2 ? -pixelsEach : pixelsEach;
      // A step of 0 waits through the same frames but sends no moves, which gives the cost to
      // subtract.
      if (pixelsEach > 0) touch('touchmove');
    }
    // A finger that rests flings nothing.
    await new Promise((resolve) => setTimeout(resolve, 200));
    touch('touchend');
    return frames;
  }, pixelsEach);

export default async function drawer(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/drawer?motion=full');
  await page.getByText('泰, line 3').tap();
  await page.locator('[data-marked]').waitFor();
  // Lets the entrance end, so that its frames aren't counted.
  await page.waitForTimeout(3000);
  const workMs = await workClock(page);
  const frameMs = async (pixelsEach: number) => {
    const before = await workMs();
    const frames = await drag(page, pixelsEach);
    const ms = ((await workMs()) - before) / frames;
    // Whatever the release sets in motion gets time to end before the next run.
    await page.waitForTimeout(1000);
    return ms;
  };
  const works: number[] = [];
  // What a page does on frames on which nothing happens doesn't count.
  for (let time = 0; time < 5; time++) works.push((await frameMs(9)) - (await frameMs(0)));
  await page.context().close();
  return [{ name: 'Frame of the dragged drawer', median: formatMs(median(works)), aim: '6 ms' }];
}
