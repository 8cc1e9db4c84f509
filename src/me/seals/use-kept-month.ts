import { type RefObject, useLayoutEffect, useRef } from 'react';

/** The place in the list of the month being read, once the page was scrolled. */
export type KeptMonth = RefObject<number | undefined>;

const monthsIn = (list: HTMLElement) => [...list.querySelectorAll('section')];

/** The first of which half is still to be seen. */
function monthInSight(list: HTMLElement): number | undefined {
  if (list.getBoundingClientRect().top > 0) return undefined;
  return monthsIn(list).findIndex((month) => {
    const { top, bottom } = month.getBoundingClientRect();
    return top + bottom > 0;
  });
}

/** When the phone is turned, the months are built anew elsewhere, with the same one in sight. */
export function useKeptMonth(kept: KeptMonth): RefObject<HTMLDivElement | null> {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const list = ref.current!;
    if (kept.current !== undefined) monthsIn(list)[kept.current]?.scrollIntoView();
    return () => {
      kept.current = monthInSight(list);
    };
  }, [kept]);
  return ref;
}
