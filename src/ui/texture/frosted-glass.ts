import { ValueNotifier } from '#base/notifier.ts';
import { everyFrame } from '../motion/frame-loop.ts';

/** Without a graphics card some browsers frost nothing, and words would lie over words. */
const canFrost =
  typeof CSS === 'undefined' ||
  ['backdrop-filter', '-webkit-backdrop-filter'].some((name) => CSS.supports(name, 'blur(1px)'));

/** Whether pages scroll smoothly under frosted glass here; otherwise the dock is a plain panel. */
export const isGlassSmooth = new ValueNotifier(canFrost);

const framesWatched = 45;
const smoothFrameMs = 20;
const restMs = 50;

let seen = canFrost ? 0 : framesWatched;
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
