import { type ReactNode, useCallback, useState } from 'react';
import styles from './growing-list.module.css';

export interface ItemSize {
  /** As many as fit on a screen. */
  readonly atOnce: number;
  /** About as high as an item is; of several side by side, its share. */
  readonly pixelsEach: number;
}

interface GrowingListOptions extends ItemSize {
  /** Another value stands for another list, which begins anew. */
  readonly list?: unknown;
}

interface GrowingList {
  /** How many of the items there should be. */
  readonly built: number;
  /** Goes below them, and keeps the room of the others. */
  readonly unbuilt: ReactNode;
}

/** Items are built as they come near: a long list would hold up the page that it stands on. */
export function useGrowingList(length: number, options: GrowingListOptions): GrowingList {
  const { atOnce, pixelsEach, list } = options;
  const [built, setBuilt] = useState(atOnce);
  const [shownList, setShownList] = useState(list);
  if (shownList !== list) {
    setShownList(list);
    setBuilt(atOnce);
  }
  const missing = length - built;

  // A page may build the place of the list after whoever holds the list.
  const watch = useCallback(
    (sentinel: HTMLDivElement) => {
      const observer = new IntersectionObserver(([entry]) => {
        if (!entry?.isIntersecting) return;
        const wantedPixels = entry.intersectionRect.bottom - entry.boundingClientRect.top;
        setBuilt(built + Math.max(atOnce, Math.ceil(wantedPixels / pixelsEach)));
      });
      observer.observe(sentinel);
      return () => observer.disconnect();
    },
    [built, atOnce, pixelsEach],
  );

  const unbuilt = missing > 0 && (
    <div className={styles.unbuilt} style={{ blockSize: missing * pixelsEach }}>
      <div ref={watch} />
    </div>
  );
  return { built, unbuilt };
}
