import { type RefCallback, type RefObject, useCallback } from 'react';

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
export const useKeptMonth = (kept: KeptMonth): RefCallback<HTMLDivElement> =>
  useCallback(
    (list) => {
      if (!list) return;
      if (kept.current !== undefined) monthsIn(list)[kept.current]?.scrollIntoView();
      return () => {
        kept.current = monthInSight(list);
      };
    },
    [kept],
  );
