import { pause } from '#base/pause.ts';

const sliceMs = 12;

/** Goes through many things, and lets the page draw and answer in between. */
export async function* unhurried<T>(items: Iterable<T>): AsyncGenerator<T> {
  let endMs = performance.now() + sliceMs;
  for (const item of items) {
    if (performance.now() >= endMs) {
      await pause();
      endMs = performance.now() + sliceMs;
    }
    yield item;
  }
}
