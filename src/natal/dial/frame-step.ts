import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import { buildFrame } from './build-frame.ts';

/** Moves the dial on to a time of its scene, and leaves a picture of it. */
export function frameStep(dial: BirthDialState, nowMs: number): BirthDialFrame {
  dial.advanceTo(nowMs);
  dial.frame = buildFrame(dial);
  return dial.frame;
}
