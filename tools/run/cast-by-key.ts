import type { Page } from 'playwright';

/**
 * How long a cast takes from the key to the sign on the home screen, which is open again at the end.
 * By key, since after a tap the plate turns first, however fast the phone.
 */
export async function castByKey(page: Page): Promise<number> {
  const durationMs = await page.getByTestId('home-plate').evaluate(async (plate) => {
    const startMs = performance.now();
    plate.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    while (!document.querySelector('[data-testid=full-sign-close]'))
      await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  });
  await page.waitForTimeout(1000);
  await page.keyboard.press('Escape');
  await page.getByTestId('full-sign-close').waitFor({ state: 'detached' });
  await page.waitForTimeout(1000);
  return durationMs;
}
