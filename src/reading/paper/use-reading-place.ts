/*
 * Keeps the same text at the upper edge of a scroller when its width changes. Scrolling notes a
 * place as a block and a share of its height, and the resize observer turns that place back into a
 * scroll offset.
 */
import { useEffect, useRef } from 'react';

/** A part of the text at the upper edge, and how much of it has gone past. */
interface ReadingPlace {
  readonly part: number;
  readonly share: number;
}

const partsIn = (scroller: HTMLElement) =>
  Array.from(scroller.querySelectorAll<HTMLElement>('[data-paper-layer="block"]'));

/**
 * A block 120 px high that starts 30 px above the edge gives 30 / 120 = 0.25. If it grows to 200
 * px, `goTo` puts the edge 50 px into it.
 */
function placeIn(scroller: HTMLElement): ReadingPlace | undefined {
  if (scroller.scrollTop < 1) return undefined;
  const { top } = scroller.getBoundingClientRect();
  const boxes = partsIn(scroller).map((part) => part.getBoundingClientRect());
  // If no block reaches below the edge this is -1, so `box` and the result are undefined.
  const part = boxes.findIndex(({ bottom }) => bottom > top);
  const box = boxes[part];
  return box && { part, share: (top - box.top) / box.height };
}

function goTo(scroller: HTMLElement, { part, share }: ReadingPlace): void {
  const box = partsIn(scroller)[part]?.getBoundingClientRect();
  if (box)
    scroller.scrollTop += box.top + share * box.height - scroller.getBoundingClientRect().top;
}

/** Whoever turns the phone reads on where they were, though every line breaks elsewhere. */
export function useReadingPlace(scroller: HTMLElement | null): void {
  const place = useRef<ReadingPlace>(undefined);
  useEffect(() => {
    if (!scroller) return;
    let width = 0;
    const observer = new ResizeObserver(() => {
      if (scroller.clientWidth === width) return;
      width = scroller.clientWidth;
      if (place.current) goTo(scroller, place.current);
    });
    const note = () => {
      // A scroll event between a change of width and the observer's call would note a place in the
      // new layout; the comparison keeps the old place until `goTo` has used it.
      if (scroller.clientWidth === width) place.current = placeIn(scroller);
    };
    observer.observe(scroller);
    scroller.addEventListener('scroll', note, { passive: true });
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', note);
    };
  }, [scroller]);
}
