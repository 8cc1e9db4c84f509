import { afterNextFrame, everyFrame } from '#ui/motion/frame-loop.ts';

/** A frame that comes late isn't noticed while a page comes in; a plate that comes late is. */
const shareOfFrameMs = 16;

const waiting = new Set<Iterator<void>>();
let isGoing = false;

/** What fails is done with its next step, and keeps nothing else from its turn. */
function takeStep(work: Iterator<void>): void {
  try {
    if (work.next().done) waiting.delete(work);
  } catch (error) {
    reportError(error);
  }
}

function goOn(): boolean {
  const endMs = performance.now() + shareOfFrameMs;
  for (const work of waiting) {
    while (performance.now() < endMs && waiting.has(work)) takeStep(work);
  }
  isGoing = waiting.size > 0;
  return isGoing;
}

/**
 * Does work that a page can come in without, one step after the other on the frames that follow.
 * The call that comes back takes away what isn't done yet.
 */
export function inTurn(work: () => Iterator<void>): () => void {
  const steps = work();
  waiting.add(steps);
  if (!isGoing) afterNextFrame(() => everyFrame(goOn));
  isGoing = true;
  return () => {
    waiting.delete(steps);
  };
}
