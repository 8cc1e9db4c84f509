import { ValueNotifier } from '#base/notifier.ts';
import { everyFrame } from '../motion/frame-loop.ts';

/** Whether pages scroll smoothly under frosted glass here; otherwise the dock is a plain panel. */
export const isGlassSmooth = new ValueNotifier(true);

const framesWatched = 45;
const smoothFrameMs = 20;
const restMs = 50;

let seen = 0;
let slow = 0;
let isWatching = false;
let scrolledAtMs = 0;

/** Called on every scroll under the dock; it judges by the first frames and then rests for good. */
export function watchGlass(): void {
  scrolledAtMs = performance.now();
  if (isWatching || seen >= framesWatched) return;
  isWatching = true;
  let lastMs: number | undefined;
  everyFrame((nowMs) => {
    if (lastMs !== undefined) {
      seen += 1;
      if (nowMs - lastMs > smoothFrameMs) slow += 1;
    }
    lastMs = nowMs;
    if (seen >= framesWatched) isGlassSmooth.value = slow <= seen / 2;
    isWatching = seen < framesWatched && nowMs - scrolledAtMs < restMs;
    return isWatching;
  });
}
