import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { itemsBetween, placeOfSign, type RowPlan, type ShelfPlaces } from './shelf-places.ts';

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
  /** Another one means that signs have come or gone. */
  readonly arrangement: number;
  /** Outlives the shelf, which is built anew when a window gets a second pane. */
  readonly kept: RefObject<ReadingPlace | undefined>;
}

/**
 * Keeps the same signs in view when a device is turned or unfolded, and rows hold more or fewer, and
 * when newer signs come before them. Gives how far the latter have moved the signs that were there.
 */
export function useReadingPlace(options: ReadingPlaceOptions): number {
  const { scroller, shelf, places, rows, kept } = options;
  const drift = useDrift(options);
  const latest = useRef(places);
  latest.current = places;

  // biome-ignore lint/correctness/useExhaustiveDependencies: only other rows move what is read
  useLayoutEffect(() => {
    const place = kept.current;
    if (!scroller || !shelf.current || !place || rows.slip.width === 0) return;
    const item = placeOfSign(latest.current, place.signId);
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
  return drift;
}

function useDrift({ scroller, places, rows, arrangement, kept }: ReadingPlaceOptions): number {
  const [last, setLast] = useState({ places, rows, arrangement, drift: 0 });
  let { drift } = last;
  if (last.places !== places) {
    const signId = kept.current?.signId;
    if (signId !== undefined && last.arrangement !== arrangement && last.rows === rows) {
      const [before, now] = [placeOfSign(last.places, signId), placeOfSign(places, signId)];
      if (before && now) drift += now.top - before.top;
    }
    setLast({ places, rows, arrangement, drift });
  }
  const followed = useRef(drift);
  useLayoutEffect(() => {
    if (scroller && drift !== followed.current) scroller.scrollTop += drift - followed.current;
    followed.current = drift;
  }, [scroller, drift]);
  return drift;
}
