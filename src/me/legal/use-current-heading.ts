import { type RefObject, useRef, useState } from 'react';
import { easeOut } from '#ui/motion/curves.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';

/** So far below the top of the screen a heading counts as reached. */
const reachedPixels = 96;

const headingsIn = (scroller: HTMLElement): readonly HTMLElement[] => [
  ...scroller.querySelectorAll('h2'),
];

const lastReached = (scroller: HTMLElement): number =>
  Math.max(
    0,
    headingsIn(scroller).findLastIndex(
      (heading) => heading.getBoundingClientRect().top <= reachedPixels,
    ),
  );

/** Which heading is being read, and the way to another one. */
export function useCurrentHeading(scroller: RefObject<HTMLElement | null>) {
  const [current, setCurrent] = useState(0);
  /** Where the page was led: near its end that heading may stand farther down than the top. */
  const ledTo = useRef<number | 'on the way'>(undefined);

  const note = () => {
    const element = scroller.current;
    if (!element || ledTo.current === 'on the way' || ledTo.current === element.scrollTop) return;
    ledTo.current = undefined;
    setCurrent(lastReached(element));
  };

  const goTo = async (place: number) => {
    const element = scroller.current;
    const heading = element && headingsIn(element)[place];
    if (!heading) return;
    setCurrent(place);
    heading.tabIndex = -1;
    heading.focus({ preventScroll: true });
    const { paddingTop } = getComputedStyle(element);
    const above = heading.getBoundingClientRect().top - element.getBoundingClientRect().top;
    const top = element.scrollTop + above - (Number.parseFloat(paddingTop) - 32);
    ledTo.current = 'on the way';
    const hasArrived = await glideScroll(element, top, { durationMs: 220, curve: easeOut });
    ledTo.current = hasArrived ? element.scrollTop : undefined;
  };

  return { current, note, goTo };
}
