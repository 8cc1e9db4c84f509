/*
 * Runs the parting and closing of a hexagram's picture as a small state machine. Two animated
 * clocks and a phase are turned into a pose by splitPose, and each tick writes that pose to the
 * element's custom properties. After the route has settled it opens, holds and closes by itself,
 * and a tap goes through toggle to reverse whatever is under way. A single timer serves both
 * waits, and dispose has to run when the page goes.
 */
import { type RefObject, useEffect, useMemo } from 'react';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import {
  captionDelayMs,
  closeLengthMs,
  type HexSplitPhase,
  heldUntilMs,
  linesLengthMs,
  openLengthMs,
  openMsForSplit,
  type SplitPose,
  splitPose,
} from './split-pose.ts';

/** Opens the picture once its page has come in, lets it close by itself, and obeys every tap. */
class SplitPicture {
  /** In milliseconds, as the other two. */
  readonly lines = new AnimatedValue();
  /**
   * Runs from 0 to 740 and keeps its place while the picture closes, because the closing pose is
   * computed from both clocks.
   */
  readonly #open = new AnimatedValue();
  readonly #close = new AnimatedValue();
  readonly #show: (pose: SplitPose) => void;
  #phase: HexSplitPhase = 'idle';
  #timer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Limits the haptic to one for each opening.
   */
  #wasFelt = false;

  constructor(show: (pose: SplitPose) => void) {
    this.#show = show;
    this.#open.listen(() => this.#opened());
    this.#close.listen(() => this.#paint());
    this.#paint();
  }

  get #pose(): SplitPose {
    const times = { openMs: this.#open.value, closeMs: this.#close.value };
    return splitPose({ phase: this.#phase, ...times });
  }

  start(): void {
    // Reduced motion shows the open pose at once with its lines complete, and toggle then ignores
    // taps.
    if (prefersReducedMotion()) {
      this.#phase = 'reduced';
      this.lines.jumpTo(linesLengthMs);
      this.#paint();
    } else this.#after(captionDelayMs, () => void this.open());
  }

  toggle(): void {
    if (this.#phase === 'idle' || this.#phase === 'closing') void this.open();
    else if (this.#phase !== 'reduced') void this.close();
  }

  async open(): Promise<void> {
    // Has to be read before the phase changes, as the pose depends on it. Reopening from a
    // half-closed picture thus starts at the same split and doesn't jump.
    const startMs = this.#phase === 'closing' ? openMsForSplit(this.#pose.split) : 0;
    // Also cancels the opening still waiting from start if a tap came first.
    clearTimeout(this.#timer);
    this.#phase = 'opening';
    this.#wasFelt = false;
    this.#close.jumpTo(0);
    this.#open.jumpTo(startMs);
    // Keeps the clock at one unit per millisecond: starting at 100 leaves 640 ms, not 740.
    const durationMs = openLengthMs - startMs;
    // If the animation did not reach its end, something else has taken over, and the phase must
    // not be moved on to holding.
    if (!(await this.#open.animateTo(openLengthMs, { durationMs, curve: linear }))) return;
    this.#phase = 'holding';
    // 2400 - 740 leaves 1660 ms of holding.
    this.#after(heldUntilMs - openLengthMs, () => void this.close());
  }

  async close(): Promise<void> {
    clearTimeout(this.#timer);
    // Stopped first, so that the split shrinks from a fixed place and doesn't go on growing while
    // it closes.
    this.#open.stop();
    this.#phase = 'closing';
    this.#close.jumpTo(0);
    const motion = { durationMs: closeLengthMs, curve: linear };
    if (!(await this.#close.animateTo(closeLengthMs, motion))) return;
    this.#phase = 'idle';
    // The phase changes without a clock ticking, so the idle pose has to be painted by hand.
    this.#paint();
  }

  dispose(): void {
    clearTimeout(this.#timer);
    for (const value of [this.lines, this.#open, this.#close]) value.stop();
  }

  #opened(): void {
    const { value } = this.#open;
    // At 400 ms the two halves have finished parting. Ticks may skip the exact value, hence the
    // comparison and the flag.
    if (value >= 400 && !this.#wasFelt) {
      this.#wasFelt = true;
      sharedSound.lightHaptic();
    }
    // The lines grow once: after the first opening their value is no longer 0. The isAnimating
    // check covers ticks that come before it has left 0.
    if (value >= captionDelayMs && this.lines.value === 0 && !this.lines.isAnimating) {
      const motion = { durationMs: linesLengthMs, curve: linear };
      void this.lines.animateTo(linesLengthMs, motion);
    }
    this.#paint();
  }

  #paint(): void {
    this.#show(this.#pose);
  }

  #after(delayMs: number, call: () => void): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(call, delayMs);
  }
}

export type { SplitPicture };

/** Poses the element by its custom properties: the pictures inside are never drawn again. */
export function useSplit(root: RefObject<HTMLElement | null>): SplitPicture {
  // Field names become property names, so upperCaption is written as --upperCaption, and renaming
  // a field of SplitPose means changing the styles too. While no element is mounted the write is
  // dropped.
  const split = useMemo(
    () =>
      new SplitPicture((pose) => {
        for (const [name, value] of Object.entries(pose))
          root.current?.style.setProperty(`--${name}`, `${value}`);
      }),
    [root],
  );
  useAfterRouteSettled(() => split.start());
  useEffect(() => () => split.dispose(), [split]);
  return split;
}
