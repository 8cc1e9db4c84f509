import { type RefObject, useLayoutEffect, useRef } from 'react';
import { itemsBetween, type RowPlan, type ShelfPlaces } from './shelf-places.ts';

/** What stands at the upper edge of the view, and how much of it is above. */
export interface ReadingPlace {
  readonly signId: string;
  readonly hidden: number;
}

interface ReadingPlaceOptions {
  readonly scroller: HTMLElement | null;
  readonly shelf: RefObject<HTMLElement | null>;
  readonly places: ShelfPlaces;
  readonly rows: RowPlan;
  /** Outlives the shelf, which is built anew when a window gets a second pane. */
  readonly kept: RefObject<ReadingPlace | undefined>;
}

/** Keeps the same signs in view when a device is turned or unfolded, and rows hold more or fewer. */
export function useReadingPlace({ scroller, shelf, places, rows, kept }: ReadingPlaceOptions) {
  const latest = useRef(places);
  latest.current = places;

  // biome-ignore lint/correctness/useExhaustiveDependencies: only other rows move what is read
  useLayoutEffect(() => {
    const place = kept.current;
    if (!scroller || !shelf.current || !place || rows.slip.width === 0) return;
    const item = latest.current.items.find(
      (each) => each.kind === 'slip' && each.sign.id === place.signId,
    );
    if (!item) return;
    const top = shelf.current.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
    scroller.scrollTop += top + item.top + Math.min(place.hidden, rows.slip.height / 2);
  }, [scroller, shelf, rows]);

  useLayoutEffect(() => {
    if (!scroller) return;
    const remember = () => {
      const element = shelf.current;
      if (!element) return;
      const above = scroller.getBoundingClientRect().top - element.getBoundingClientRect().top;
      const items = above > 0 ? itemsBetween(latest.current, above, above + 300) : [];
      const item = items.find(({ kind }) => kind === 'slip');
      kept.current =
        item?.kind === 'slip' ? { signId: item.sign.id, hidden: above - item.top } : undefined;
    };
    scroller.addEventListener('scroll', remember, { passive: true });
    return () => scroller.removeEventListener('scroll', remember);
  }, [scroller, shelf, kept]);
}
