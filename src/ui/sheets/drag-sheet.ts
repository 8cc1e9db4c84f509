import { clamp } from '#base/numbers.ts';
import { canScrollUp, trackDrag } from '../gestures/track-drag.ts';
import type { SheetMotion } from './sheet-motion.ts';

const flingPixelsPerSecond = 700;

/** Lets a finger pull a sheet down, and catch it while it moves. The call that comes back ends it. */
export function dragSheet(panel: HTMLElement, sheet: SheetMotion): () => void {
  const { openness } = sheet;
  /** How open it was when the finger took it, and where that was. */
  let grip = { openness: 1, y: 0 };
  const stop = trackDrag(panel, {
    onDown() {
      if (openness.isAnimating) sheet.catch();
    },
    accept({ x, y }, { target }) {
      if (Math.abs(x) > Math.abs(y) || target.closest('input[type="range"]')) return false;
      return openness.value < 1 || (y > 0 && !canScrollUp(target, panel));
    },
    onStart() {
      grip = { openness: openness.value, y: 0 };
    },
    onMove({ y }) {
      // It may have been closed under the finger.
      if (openness.isAnimating) {
        if (!sheet.catch()) return;
        grip = { openness: openness.value, y };
      }
      openness.jumpTo(clamp(grip.openness - (y - grip.y) / panel.offsetHeight, 0, 1));
    },
    onEnd({ velocity, dragged }) {
      if (!dragged && openness.value === 1) return;
      const isFlung = Math.abs(velocity.y) > flingPixelsPerSecond;
      sheet.release(-velocity.y / panel.offsetHeight, isFlung);
    },
  });
  return () => {
    stop();
    // A turned phone takes it from under the finger, perhaps half open.
    if (openness.value < 1 && !openness.isAnimating) sheet.release(0, true);
  };
}
