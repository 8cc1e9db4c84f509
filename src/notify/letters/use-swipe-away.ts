import { type RefObject, useEffect, useMemo, useRef } from 'react';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';

const farShare = 0.4;
const flingPixelsPerSecond = 700;
const leaveMs = 160;

/** What can be swiped away, in the box that closes behind it. */
class SwipedRow {
  readonly #box: HTMLElement;
  readonly #row: HTMLElement;
  readonly #onAway: () => Promise<boolean>;
  readonly #offset = new AnimatedValue();
  #isLeaving = false;

  constructor(row: HTMLElement, onAway: () => Promise<boolean>) {
    this.#row = row;
    this.#box = row.parentElement!;
    this.#onAway = onAway;
    this.#offset.listen(() => {
      const { value } = this.#offset;
      row.style.translate = value === 0 ? '' : `${value}px 0`;
      this.#box.toggleAttribute('data-swiped', value !== 0);
    });
  }

  /** Rows leave towards where lines begin. */
  get #way(): 1 | -1 {
    return getComputedStyle(this.#row).direction === 'rtl' ? 1 : -1;
  }

  follow(): () => void {
    const stop = trackDrag(this.#row, {
      accept: ({ x, y }) => !this.#isLeaving && Math.abs(x) > Math.abs(y) && x * this.#way > 0,
      onMove: ({ x }) => this.#offset.jumpTo(x * this.#way > 0 ? x : 0),
      onEnd: ({ velocity, dragged }) => {
        if (!dragged) return;
        const isFar = Math.abs(this.#offset.value) > this.#row.offsetWidth * farShare;
        const speed = velocity.x * this.#way;
        if (speed > flingPixelsPerSecond || (isFar && speed > -flingPixelsPerSecond))
          void this.leave();
        else this.#comeBack();
      },
    });
    return () => {
      stop();
      this.#offset.dispose();
    };
  }

  /** Slides out, and the rows below move up; it comes back if it couldn't go. */
  async leave(): Promise<void> {
    if (this.#isLeaving) return;
    this.#isLeaving = true;
    const durationMs = prefersReducedMotion() ? 0 : leaveMs;
    const way = this.#way * this.#row.offsetWidth;
    // Who goes back in the middle of it has still sent it away.
    const closing = (await this.#offset.animateTo(way, { durationMs })) && this.#close(durationMs);
    if (closing) await closing.finished.catch(() => {});
    if (await this.#onAway()) return;
    if (closing) closing.cancel();
    this.#isLeaving = false;
    this.#comeBack();
  }

  #close(durationMs: number): Animation {
    return this.#box.animate(
      { blockSize: [`${this.#box.offsetHeight}px`, '0'] },
      { duration: durationMs, easing: 'ease-out', fill: 'forwards' },
    );
  }

  #comeBack(): void {
    void this.#offset.springTo(0, { instant: prefersReducedMotion() });
  }
}

/** For a row that a swipe takes away; `leave` does the same for who has no finger. */
export function useSwipeAway(onAway: () => Promise<boolean>): {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly leave: () => void;
} {
  const ref = useRef<HTMLDivElement>(null);
  const row = useRef<SwipedRow>(undefined);
  const latest = useRef(onAway);
  latest.current = onAway;
  useEffect(() => {
    row.current = new SwipedRow(ref.current!, () => latest.current());
    return row.current.follow();
  }, []);
  return useMemo(() => ({ ref, leave: () => void row.current?.leave() }), []);
}
