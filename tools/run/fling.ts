import type { Page } from 'playwright';

const moves = 8;
const moveMs = 12;
const glideMs = 300;

/** A finger that flings what lies under it: the browser scrolls and lets it glide by itself. */
export async function flinger(page: Page): Promise<(from: number, to: number) => Promise<void>> {
  const devtools = await page.context().newCDPSession(page);
  const x = page.viewportSize()!.width / 2;
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: readonly number[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((y) => ({ x, y })) });
  return async (from, to) => {
    await touch('touchStart', from);
    for (let move = 1; move <= moves; move++) {
      await touch('touchMove', from + ((to - from) * move) / moves);
      await page.waitForTimeout(moveMs);
    }
    await touch('touchEnd');
    await page.waitForTimeout(glideMs);
  };
}
