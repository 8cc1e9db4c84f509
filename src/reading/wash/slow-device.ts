import { watchFrameWork } from '#ui/motion/frame-work.ts';

const framesToJudge = 20;
const slowMs = 20;

let isSlow = false;

/** Set once a wash has shown it; later washes then take a smaller picture and fewer steps. */
export const isSlowFrameDevice = (): boolean => isSlow;

/** Judges the device by the frames of a wash. The call that comes back ends it early. */
export function watchFrames(): () => void {
  if (isSlow) return () => {};
  const worksMs: number[] = [];
  const end = watchFrameWork((workMs) => {
    worksMs.push(workMs);
    if (worksMs.length < framesToJudge) return;
    isSlow = worksMs.reduce((sum, each) => sum + each, 0) / worksMs.length > slowMs;
    end();
  });
  return end;
}
