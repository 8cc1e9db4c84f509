/*
 * Lays the double-hours out to scale on a strip that scrolls, and brings the current one into
 * sight. The component turns the current segment into shares of the day and hands them to a glide
 * object, which owns the scroll position, the listeners and a rest timer. People's own scrolling
 * holds the glide back until the timer has run out, after which it returns to the part last asked
 * for.
 */
import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import type { DayTimeline } from '#calendar/day-timeline.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { soak } from '#ui/motion/curves.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import { hourSpans } from '../day-sky/day-scale.ts';
import styles from './double-hours.module.css';

interface DoubleHourStripProps {
  readonly timeline: DayTimeline;
  readonly current: number | undefined;
  /** One for each double-hour. */
  readonly children: readonly ReactNode[];
}

const handsOffMs = 3000;
/** Without one of these before it, a strip that scrolls does so by itself. */
const byHand = ['pointerdown', 'wheel', 'keydown'] as const;

/** The day as a strip under the finger, which otherwise keeps the present double-hour in sight. */
export function DoubleHourStrip({ timeline, current, children }: DoubleHourStripProps) {
  const [scroller, size] = useSize<HTMLDivElement>();
  // Made once per mounted strip, so the timer and the wanted part outlast each render.
  const [glide] = useState(() => new StripGlide());
  const { textScale } = useWindowData();
  const spans = hourSpans(timeline);
  const span = current === undefined ? undefined : spans[current];

  // Runs after the layout effect below on mounting. The first reveal therefore finds no scroller
  // and just stores its part, which attaching then shows without a glide.
  useEffect(() => glide.attach(scroller.current!), [glide, scroller]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another width or larger letters show other hours
  useLayoutEffect(() => {
    // From 13 to 15 o'clock gives 0.542 and 0.625. Without a current double-hour the strip stays
    // where it is.
    if (span) glide.reveal(span.startHour / 24, span.endHour / 24);
  }, [glide, span?.startHour, span?.endHour, size?.width, textScale]);

  return (
    <div ref={scroller} className={styles.scroller} dir="ltr" data-keeps-swipes>
      <div className={styles.day} data-testid="day-hours-scroll">
        {spans.map(({ startHour, endHour }, place) => (
          <div
            key={place}
            className={styles.hour}
            style={{
              left: `${(startHour / 24) * 100}%`,
              width: `${((endHour - startHour) / 24) * 100}%`,
            }}
          >
            {children[place]}
          </div>
        ))}
      </div>
    </div>
  );
}

/** Scrolls to a part of the day, but not while or soon after people scroll themselves. */
class StripGlide {
  readonly #position = new AnimatedValue();
  /**
   * Set while people's scrolling is being respected; as long as it is, nothing scrolls by itself.
   */
  #restTimer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Tells scroll events caused by people from those the animation causes.
   */
  #isInHand = false;
  #scroller: HTMLElement | undefined;
  #wanted: readonly [start: number, end: number] | undefined;

  attach(scroller: HTMLElement): () => void {
    this.#scroller = scroller;
    const stopFollowing = this.#position.listen(() => {
      scroller.scrollLeft = this.#position.value;
    });
    const touched = (event: Event) => {
      // A wheel that turns the page leaves the strip alone.
      if (event instanceof WheelEvent && event.deltaX === 0 && !event.shiftKey) return;
      this.#isInHand = true;
      // A mere touch on a still strip starts no rest; that waits for a scroll. A touch that halts
      // a glide does, since no scroll may follow it.
      if (!this.#position.isAnimating) return;
      this.#position.stop();
      this.#rest();
    };
    const scrolled = () => {
      if (!this.#isInHand) return;
      // No timer means a new bout of scrolling, so use is logged once and not at every scroll
      // event.
      if (this.#restTimer === undefined) logFeatureUse('day_hour_scrub', 'drag');
      this.#rest();
    };
    for (const name of byHand) scroller.addEventListener(name, touched, { passive: true });
    scroller.addEventListener('scroll', scrolled, { passive: true });
    this.#show({ glides: false });
    return () => {
      stopFollowing();
      this.#position.stop();
      clearTimeout(this.#restTimer);
      // Has to be cleared as well as stopped, or a later attach would take the strip for resting
      // and never show its part.
      this.#restTimer = undefined;
      for (const name of byHand) scroller.removeEventListener(name, touched);
      scroller.removeEventListener('scroll', scrolled);
    };
  }

  /** The part as shares of the day. */
  reveal(start: number, end: number): void {
    this.#wanted = [start, end];
    this.#show({ glides: true });
  }

  #rest(): void {
    // Each scroll starts the wait anew, so it counts from the last one.
    clearTimeout(this.#restTimer);
    this.#restTimer = setTimeout(() => {
      // Must come before the call below, which does nothing while a timer is set.
      this.#restTimer = undefined;
      this.#show({ glides: true });
    }, handsOffMs);
  }

  #show({ glides }: { readonly glides: boolean }): void {
    const scroller = this.#scroller;
    if (!scroller || !this.#wanted || this.#restTimer !== undefined) return;
    const { scrollWidth, clientWidth, scrollLeft } = scroller;
    const [start, end] = this.#wanted.map((share) => share * scrollWidth) as [number, number];
    // Moves as little as it can. With a width of 960, a view of 320 and a part from 520 to 600, a
    // strip at 0 goes to 280, one at 400 stays, and one at 560 goes back to 520.
    const nearest = start < scrollLeft ? start : Math.max(scrollLeft, end - clientWidth);
    const target = clamp(nearest, 0, scrollWidth - clientWidth);
    if (Math.abs(target - scrollLeft) < 0.5) return;
    // From here on scroll events are the glide's own and must not start a rest.
    this.#isInHand = false;
    // People may have scrolled since the last glide, so the animated value first takes over the
    // real position; otherwise the strip would leap back.
    this.#position.jumpTo(scrollLeft);
    const durationMs = glides ? motionDuration(180) : 0;
    void this.#position.animateTo(target, { durationMs, curve: soak });
  }
}
