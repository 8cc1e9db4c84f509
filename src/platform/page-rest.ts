import { pause } from '#base/pause.ts';

/** A list that was flung tells of each frame in which it moves. */
const restMs = 200;
const patienceMs = 2000;

let scrolledAtMs = Number.NEGATIVE_INFINITY;
globalThis.document?.addEventListener(
  'scroll',
  () => {
    scrolledAtMs = performance.now();
  },
  { capture: true, passive: true },
);

/** Nothing on the page is being scrolled, or has been for some time. */
export const isPageAtRest = (forMs = restMs): boolean => performance.now() - scrolledAtMs > forMs;

/** Waits until nothing is being scrolled any more, though not for long. */
export async function pageAtRest(): Promise<void> {
  const endMs = performance.now() + patienceMs;
  while (!isPageAtRest() && performance.now() < endMs) await pause(restMs);
}
