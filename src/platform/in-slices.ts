import { isPageAtRest } from './page-rest.ts';
import type { HasTime } from './spare-time.ts';

/** Short enough for a frame that has work of its own. */
const sliceMs = 4;

/** Lets whatever else waits go first. Timers would come once a second while nobody looks. */
const letOthersGo = (): Promise<void> =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(undefined);
  });

const longestFrameMs = 100;

/** Where a list is scrolled, browsers would rather do work than draw what comes into view. */
async function letOthersDraw(): Promise<void> {
  if (isPageAtRest()) return;
  await new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, longestFrameMs);
    requestAnimationFrame(() => {
      clearTimeout(timer);
      resolve();
    });
  });
}

/** Does something with each item, and never keeps a page busy for longer than it notices. */
export async function inSlices<T>(items: Iterable<T>, work: (item: T) => void): Promise<void> {
  let endMs = performance.now() + sliceMs;
  for (const item of items) {
    if (performance.now() >= endMs) {
      await letOthersDraw();
      await letOthersGo();
      endMs = performance.now() + sliceMs;
    }
    work(item);
  }
}

/** The same for work that counts for itself, and says when it is done. */
export async function untilDone(work: (hasTime: HasTime) => boolean): Promise<void> {
  for (;;) {
    const endMs = performance.now() + sliceMs;
    if (work(() => performance.now() < endMs)) return;
    await letOthersDraw();
    await letOthersGo();
  }
}
