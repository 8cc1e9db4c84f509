/*
 * Plays a drag on one element inside the page by sending pointer events about every 8 ms.
 */
import type { Page } from 'playwright';

/** Turns a part of the dial to and fro for three seconds, as a finger would. */
export const turnDial = (page: Page, testId: string): Promise<void> =>
  page.evaluate(async (testId) => {
    const part = document.querySelector<HTMLElement>(`[data-testid=${testId}]`)!;
    const { left, top, width } = part.getBoundingClientRect();
    // The browser knows no active pointer for made-up events, and capturing one would throw.
    part.setPointerCapture = () => {};
    const startMs = performance.now();
    for (let type = 'pointerdown'; type !== ''; ) {
      const seconds = (performance.now() - startMs) / 1000;
      const clientX = left + width / 2 + 0.3 * width * Math.sin(5 * seconds);
      const place = { pointerId: 1, clientX, clientY: top + 45, bubbles: true };
      part.dispatchEvent(new PointerEvent(type, place));
      await new Promise((resolve) => setTimeout(resolve, 8));
      // After three seconds one pointerup is sent, and the empty type then ends the loop.
      type = type === 'pointerup' ? '' : seconds > 3 ? 'pointerup' : 'pointermove';
    }
  }, testId);
