import { type RefObject, useLayoutEffect, useRef } from 'react';
import { arrive } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';

interface Spot {
  readonly x: number;
  readonly y: number;
}

const glideMs = 240;
const fadeMs = 150;

/** Along the line on which people read. */
export const translateTo = ({ x, y }: Spot): string =>
  x === 0 ? `0 ${y}px` : `calc(${x}px * var(--toward-end)) ${y}px`;

/** True while a drawing takes its place in which signs have come or gone. */
export function useRearranging(arrangement: number): RefObject<boolean> {
  const isRearranging = useRef(false);
  const before = useRef(arrangement);
  isRearranging.current = before.current !== arrangement;
  // Effects of the views inside have run by then.
  useLayoutEffect(() => {
    before.current = arrangement;
    isRearranging.current = false;
  });
  return isRearranging;
}

/**
 * Lets something glide to its new spot where signs have come or gone. When the shelf is narrowed
 * down or gets another width, it is there at once.
 */
export function useGlide(
  element: RefObject<HTMLElement | null>,
  { x, y }: Spot,
  isRearranging: RefObject<boolean>,
): void {
  const before = useRef({ x, y });
  useLayoutEffect(() => {
    const from = before.current;
    before.current = { x, y };
    if (!isRearranging.current || (from.x === x && from.y === y)) return;
    if (prefersReducedMotion()) element.current?.animate([{ opacity: 0 }, {}], fadeMs);
    else
      element.current?.animate([{ translate: translateTo(from) }, {}], {
        duration: glideMs,
        easing: arrive.css,
      });
  }, [element, x, y, isRearranging]);
}

/** The same for the height of the whole, or the end of the page would jump. */
export function useGlidingHeight(
  element: RefObject<HTMLElement | null>,
  { height, drift }: { readonly height: number; readonly drift: number },
  isRearranging: RefObject<boolean>,
): void {
  const before = useRef({ height, drift });
  useLayoutEffect(() => {
    const from = before.current.height + drift - before.current.drift;
    before.current = { height, drift };
    if (!isRearranging.current || from === height || prefersReducedMotion()) return;
    element.current?.animate([{ height: `${from}px` }, {}], {
      duration: glideMs,
      easing: arrive.css,
    });
  }, [element, height, drift, isRearranging]);
}
