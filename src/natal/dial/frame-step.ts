import type { BirthDialFrame } from './birth-dial-frame.ts';
import type { BirthDialState } from './birth-dial-state.ts';
import { buildFrame } from './build-frame.ts';

function showFrame(dial: BirthDialState): BirthDialFrame {
  dial.frame = buildFrame(dial);
  return dial.frame;
}

/** Moves the dial on to a time of its scene, and leaves a picture of it. */
export function frameStep(dial: BirthDialState, nowMs: number): BirthDialFrame {
  dial.advanceTo(nowMs);
  return showFrame(dial);
}

const stepMs = 16;
const mostSteps = 400;

/** Lets the dial run to where it comes to rest, at once and unheard. */
export function settledFrame(dial: BirthDialState): BirthDialFrame {
  dial.feel.silently(() => {
    for (let step = 0; step === 0 || (dial.isMoving && step < mostSteps); step++)
      dial.advanceTo(dial.nowMs + stepMs);
  });
  return showFrame(dial);
}
