/*
 * Lets a horizontal drag, or focus on the button, slide the content aside and bring out a hide
 * button. The position lives in `offset`, which the caller owns: dragging, springs and taps write
 * to it, and the content and the button follow it. It runs from 0, closed, to -118, open, in both
 * reading directions; `towardEnd` turns it into screen pixels and back.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import type { AnimatedValue } from '#ui/motion/animated-value.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import styles from './hideable.module.css';

const open = -118;
const halfOpen = -50;
const flingPixelsPerSecond = 300;

interface HideableProps {
  /** How far it is moved aside, in pixels: 0 or less. */
  readonly offset: AnimatedValue;
  /** Without it the content stays where it is. */
  readonly onHide: (() => void) | undefined;
  readonly children: ReactNode;
}

/** Something that a finger moves aside to bring out a button that hides it for the day. */
export function Hideable({ offset, onHide, children }: HideableProps) {
  const text = useText();
  const type = useType();
  const towardEnd = useIsRightToLeft() ? -1 : 1;
  // The drag effect depends on this boolean and not on `onHide`, which may be a new function at
  // each render. Otherwise each render would end a drag and spring the content back.
  const canHide = onHide !== undefined;
  const slide = (to: number, velocity?: number) =>
    void offset.springTo(to, { instant: prefersReducedMotion(), velocity });

  const content = useFollowed<HTMLDivElement>([offset], ({ style }) => {
    // Read from right to left, an offset of -60 moves the content 60 px to the right.
    style.translate = offset.value === 0 ? '' : `${towardEnd * offset.value}px 0`;
  });
  const button = useFollowed<HTMLDivElement>([offset], (element) =>
    element.toggleAttribute('data-shown', offset.value < 0),
  );
  const frame = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (!canHide) return;
    let from = 0;
    const stop = trackDrag(frame.current!, {
      // Mostly vertical movement is left to others, such as scrolling.
      accept: ({ x, y }) => Math.abs(x) > Math.abs(y),
      onStart() {
        // A spring may still be running; the drag takes over from where it is now.
        offset.stop();
        from = offset.value;
      },
      onMove: ({ x }) => offset.jumpTo(clamp(from + towardEnd * x, open, 0)),
      onEnd({ velocity, dragged }) {
        if (!dragged) return;
        const speed = towardEnd * velocity.x;
        // A quick fling decides by itself, otherwise the position does. At -80 and at rest it
        // opens, at -80 with speed 400 it closes, and at -20 with speed -350 it opens.
        const opens =
          (offset.value < halfOpen || speed < -flingPixelsPerSecond) &&
          speed < flingPixelsPerSecond;
        void offset.springTo(opens ? open : 0, {
          instant: prefersReducedMotion(),
          velocity: speed,
        });
      },
    });
    // The offset outlives this component, so it is sent back to 0 when hiding ends.
    return () => {
      stop();
      void offset.springTo(0, { instant: prefersReducedMotion() });
    };
  }, [offset, towardEnd, canHide]);

  return (
    <div
      ref={frame}
      className={styles.frame}
      // A tap on what was moved aside only puts it back.
      onClickCapture={(event) => {
        // Running in the capture phase stops the click before it reaches the content. Clicks on
        // the hide button must pass.
        if (offset.value === 0 || button.current?.contains(event.target as Node)) return;
        event.stopPropagation();
        slide(0);
      }}
    >
      <div ref={content}>{children}</div>
      {canHide && (
        <div ref={button} className={styles.place}>
          <Pressable
            className={styles.hide}
            style={type.plain(12.5, { height: 1.5, em: 0.14 })}
            aria-label={text('hideForToday')}
            testId="home-dismiss-today"
            onFocus={() => slide(open)}
            onBlur={() => slide(0)}
            onTap={() => {
              // The content goes back first, so that what follows the hidden card doesn't start
              // moved aside.
              slide(0);
              onHide();
            }}
          >
            {text('hideForTodayTwoLines')}
          </Pressable>
        </div>
      )}
    </div>
  );
}
