import type { Page } from 'playwright';

/** From a tap on one part of the page until another one shows a canvas that wasn't there before. */
export const timePicture = (page: Page, tapped: string, shownIn: string): Promise<number> =>
  page.evaluate(
    ([tapped, shownIn]) =>
      new Promise<number>((resolve) => {
        const canvases = () => document.querySelectorAll(`[data-testid=${shownIn}] canvas`);
        const before = new Set(canvases());
        const startMs = performance.now();
        const watch = new MutationObserver(() => {
          if ([...canvases()].every((canvas) => before.has(canvas))) return;
          watch.disconnect();
          resolve(performance.now() - startMs);
        });
        watch.observe(document.body, { childList: true, subtree: true });
        document.querySelector<HTMLElement>(`[data-testid=${tapped}]`)!.click();
      }),
    [tapped, shownIn] as const,
  );
