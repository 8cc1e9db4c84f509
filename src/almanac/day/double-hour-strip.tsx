import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import type { DayTimeline } from '#calendar/day-timeline.ts';
import { useSize } from '#ui/layout/use-size.ts';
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

/** The day as a strip under the finger, which otherwise keeps the present double-hour in sight. */
export function DoubleHourStrip({ timeline, current, children }: DoubleHourStripProps) {
  const [scroller, size] = useSize<HTMLDivElement>();
  const [glide] = useState(() => new StripGlide());
  const spans = hourSpans(timeline);
  const span = current === undefined ? undefined : spans[current];

  useEffect(() => glide.attach(scroller.current!), [glide, scroller]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another width shows other hours
  useLayoutEffect(() => {
    if (span) glide.reveal(span.startHour / 24, span.endHour / 24);
  }, [glide, span?.startHour, span?.endHour, size?.width]);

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
  readonly #quiet = { timer: undefined as ReturnType<typeof setTimeout> | undefined };
  #scroller: HTMLElement | undefined;
  #wanted: readonly [start: number, end: number] | undefined;

  attach(scroller: HTMLElement): () => void {
    this.#scroller = scroller;
    const stopFollowing = this.#position.listen(() => {
      scroller.scrollLeft = this.#position.value;
    });
    const touched = () => this.#position.stop();
    const scrolled = () => {
      if (!this.#position.isAnimating) this.#handsOn();
    };
    scroller.addEventListener('pointerdown', touched);
    scroller.addEventListener('scroll', scrolled, { passive: true });
    this.#show({ glides: false });
    return () => {
      stopFollowing();
      this.#position.stop();
      clearTimeout(this.#quiet.timer);
      scroller.removeEventListener('pointerdown', touched);
      scroller.removeEventListener('scroll', scrolled);
    };
  }

  /** The part as shares of the day. */
  reveal(start: number, end: number): void {
    this.#wanted = [start, end];
    this.#show({ glides: true });
  }

  #handsOn(): void {
    const { timer } = this.#quiet;
    if (timer === undefined) logFeatureUse('day_hour_scrub', 'drag');
    clearTimeout(timer);
    this.#quiet.timer = setTimeout(() => {
      this.#quiet.timer = undefined;
      this.#show({ glides: true });
    }, handsOffMs);
  }

  #show({ glides }: { readonly glides: boolean }): void {
    const scroller = this.#scroller;
    if (!scroller || !this.#wanted || this.#quiet.timer !== undefined) return;
    const { scrollWidth, clientWidth, scrollLeft } = scroller;
    const [start, end] = this.#wanted.map((share) => share * scrollWidth) as [number, number];
    const nearest = start < scrollLeft ? start : Math.max(scrollLeft, end - clientWidth);
    const target = clamp(nearest, 0, scrollWidth - clientWidth);
    if (Math.abs(target - scrollLeft) < 0.5) return;
    this.#position.jumpTo(scrollLeft);
    const durationMs = glides ? motionDuration(180) : 0;
    void this.#position.animateTo(target, { durationMs, curve: soak });
  }
}
