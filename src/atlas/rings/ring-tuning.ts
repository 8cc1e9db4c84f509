import { ValueNotifier } from '#base/notifier.ts';
import { watchFrameWork } from '#ui/motion/frame-work.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { RingMotionTuning } from './ring-touch.ts';

const framesToJudge = 30;
const slowMs = 16;
const slowFramesAllowed = 3;

/** Set for the rest of the run, once turning a ring has kept the device too busy. */
export const turnsRingsSlowly = new ValueNotifier(false);

let isJudged = false;

/** Judges the device by the first frames on which a ring is turned. */
export function judgeDevice(): void {
  if (isJudged) return;
  isJudged = true;
  let frames = 0;
  let slowFrames = 0;
  const end = watchFrameWork((workMs) => {
    frames += 1;
    if (workMs > slowMs) slowFrames += 1;
    if (slowFrames > slowFramesAllowed) turnsRingsSlowly.value = true;
    if (slowFrames > slowFramesAllowed || frames >= framesToJudge) end();
  });
}

export function ringTuning(): RingMotionTuning {
  if (prefersReducedMotion()) return 'reduced';
  return turnsRingsSlowly.value ? 'lite' : 'full';
}
