import { useEffect, useLayoutEffect, useReducer, useRef } from 'react';
import type { ShelfPlaces } from './shelf-places.ts';
import type { Span } from './use-seen-span.ts';

type Item = ShelfPlaces['items'][number];

export const keyOf = (item: Item): string =>
  item.kind === 'slip' ? item.sign.id : `month ${item.group.key}`;

/**
 * Those of the items that are drawn by now. Where many come into view at once, each frame brings one
 * row: all of them would hold it up.
 */
export function useRowByRow(items: readonly Item[], perRow: number, { top, bottom }: Span) {
  const [, goOn] = useReducer((count: number) => count + 1, 0);
  const drawn = useRef<ReadonlySet<string>>(new Set());
  const missing = items.filter((item) => !drawn.current.has(keyOf(item)));
  // As much is ready above the view as there is in it.
  const seenFrom = top + (bottom - top) / 3;
  const seenFirst = [
    ...missing.filter((item) => item.bottom > seenFrom),
    ...missing.filter((item) => item.bottom <= seenFrom).reverse(),
  ];
  const late = new Set(seenFirst.slice(perRow + 1));
  const present = late.size === 0 ? items : items.filter((item) => !late.has(item));

  useLayoutEffect(() => {
    drawn.current = new Set(present.map(keyOf));
  });
  const isWaiting = late.size > 0;
  useEffect(() => {
    if (!isWaiting) return;
    const frame = requestAnimationFrame(goOn);
    return () => cancelAnimationFrame(frame);
  });
  return present;
}
