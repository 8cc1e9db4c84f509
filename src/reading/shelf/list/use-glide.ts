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

/**
 * Lets something glide to its new spot where signs have come or gone. When the shelf is narrowed
 * down or gets another width, it is there at once.
 */
export function useGlide(
  element: RefObject<HTMLElement | null>,
  { x, y }: Spot,
  arrangement: number,
): void {
  const before = useRef({ x, y, arrangement });
  useLayoutEffect(() => {
    const from = before.current;
    before.current = { x, y, arrangement };
    if (from.arrangement === arrangement || (from.x === x && from.y === y)) return;
    if (prefersReducedMotion()) element.current?.animate([{ opacity: 0 }, {}], fadeMs);
    else
      element.current?.animate([{ translate: translateTo(from) }, {}], {
        duration: glideMs,
        easing: arrive.css,
      });
  }, [element, x, y, arrangement]);
}

/** The same for the height of the whole, or the end of the page would jump. */
export function useGlidingHeight(
  element: RefObject<HTMLElement | null>,
  height: number,
  arrangement: number,
): void {
  const before = useRef({ height, arrangement });
  useLayoutEffect(() => {
    const from = before.current;
    before.current = { height, arrangement };
    if (from.arrangement === arrangement || from.height === height || prefersReducedMotion())
      return;
    element.current?.animate([{ height: `${from.height}px` }, {}], {
      duration: glideMs,
      easing: arrive.css,
    });
  }, [element, height, arrangement]);
}
