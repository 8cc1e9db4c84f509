import { everyFrame } from '#ui/motion/frame-loop.ts';

const framesToJudge = 20;
const slowMs = 20;

let isSlow = false;

/** Set once a wash has shown it; later washes then take a smaller picture and fewer steps. */
export const isSlowFrameDevice = (): boolean => isSlow;

/**
 * Measures how long the device works on each frame, whatever the rate of its screen. The call that
 * comes back ends it early.
 */
export function watchFrames(): () => void {
  if (isSlow) return () => {};
  const workMs: number[] = [];
  const painted = new MessageChannel();
  let startMs = 0;
  const stop = everyFrame(() => {
    startMs = performance.now();
    // A message sent in a frame arrives when the frame has been drawn.
    painted.port2.postMessage(undefined);
    return true;
  });
  const end = () => {
    stop();
    painted.port1.close();
  };
  painted.port1.onmessage = () => {
    workMs.push(performance.now() - startMs);
    if (workMs.length < framesToJudge) return;
    isSlow = workMs.reduce((sum, each) => sum + each, 0) / workMs.length > slowMs;
    end();
  };
  return end;
}
