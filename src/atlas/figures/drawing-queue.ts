import { everyFrame } from '#ui/motion/frame-loop.ts';

/** What a frame may spend on pictures. */
const budgetMs = 8;

const waiting = new Set<() => void>();
let frameTime: unknown;
let spentMs = 0;
let isAsked = false;

/** Says whether some have to wait for the next frame. */
function drawWhatFits(): boolean {
  // This time stands still while a frame is made.
  const { currentTime } = document.timeline;
  if (currentTime !== frameTime) spentMs = 0;
  frameTime = currentTime;
  for (const draw of waiting) {
    if (spentMs > budgetMs) break;
    waiting.delete(draw);
    const startedMs = performance.now();
    draw();
    spentMs += performance.now() - startedMs;
  }
  return waiting.size > 0;
}

/** Draws at once if this frame has time for it, else on one of the next. The answer calls it off. */
export function drawSoon(draw: () => void): () => void {
  waiting.add(draw);
  if (drawWhatFits() && !isAsked) {
    isAsked = true;
    everyFrame(() => {
      isAsked = drawWhatFits();
      return isAsked;
    });
  }
  return () => {
    waiting.delete(draw);
  };
}
