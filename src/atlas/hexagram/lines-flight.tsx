/*
 * Carries tapped lines from where they stood to their place on the page. The first render fetches
 * the starting place, a layout effect then measures the target and sets it as state, and that
 * renders a copy into the body, which a second layout effect animates. The real lines are hidden
 * while the copy flies and shown again when it lands or is removed.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { arrivingLines } from '#services/lines-flight.ts';
import type { Lines } from '#signs/tables/hexagram-lines.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { arrive } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './lines-flight.module.css';

/** As laid out: a page that slides in counts as there. */
function restingPlace(element: HTMLElement): DOMRect {
  let [left, top] = [0, 0];
  // Offsets leave out CSS transforms, which getBoundingClientRect would include, so a page that is
  // still sliding in gives its final place. The scroll of the boxes around the element is taken
  // off, but not the element's own, which doesn't move it.
  for (let box: HTMLElement | null = element; box; box = box.offsetParent as HTMLElement | null) {
    left += box.offsetLeft - (box === element ? 0 : box.scrollLeft);
    top += box.offsetTop - (box === element ? 0 : box.scrollTop);
  }
  return new DOMRect(left, top, element.offsetWidth, element.offsetHeight);
}

interface LinesFlightProps {
  readonly number: number;
  readonly lines: Lines;
  /** Where they land. */
  readonly target: RefObject<HTMLElement | null>;
  readonly onStart: () => void;
}

/** The lines that the user has tapped fly to their place on the page. */
export function LinesFlight({ number, lines, target, onStart }: LinesFlightProps) {
  // Asked once, in the initial state, so later renders keep the same start. Without one, or with
  // reduced motion, nothing flies and onStart isn't called.
  const [from] = useState(() => (prefersReducedMotion() ? undefined : arrivingLines(number)));
  const [to, setTo] = useState<DOMRect>();
  const flying = useRef<HTMLDivElement>(null);
  // Callers may pass a new function on each render; kept in a ref, it doesn't make the effect
  // measure and start again.
  const start = useRef(onStart);

  useLayoutEffect(() => {
    if (!from) return;
    start.current();
    setTo(restingPlace(target.current!));
  }, [from, target]);

  useLayoutEffect(() => {
    const element = flying.current;
    if (!element || !from || !to) return;
    const landing = target.current!;
    landing.style.visibility = 'hidden';
    // The copy is laid out at its goal and begins displaced: from 40 to 100 on the left gives
    // -60px, and a width of 13 against 26 gives a scale of 0.5. The offset compares top left
    // corners, so the scaling has to work from that corner too.
    const offset = `${from.left - to.left}px ${from.top - to.top}px`;
    const scale = `${from.width / to.width} ${from.height / to.height}`;
    const flight = element.animate(
      [
        { translate: offset, scale },
        { translate: '0 0', scale: '1 1' },
      ],
      { duration: 360, easing: arrive.css, fill: 'both' },
    );
    const land = () => {
      landing.style.visibility = '';
      setTo(undefined);
    };
    flight.onfinish = land;
    // Also runs after a normal landing, since clearing the goal changes a dependency. If the page
    // closes halfway, it keeps the real lines from staying hidden.
    return () => {
      flight.cancel();
      landing.style.visibility = '';
    };
  }, [from, to, target]);

  if (!to) return null;
  const { left, top, width, height } = to;
  return createPortal(
    <div ref={flying} className={styles.flying} style={{ left, top, width, height }}>
      <HexagramLinesGlyph {...{ lines, width, height }} thickness={height / 21} />
    </div>,
    document.body,
  );
}
