import { type RefObject, useLayoutEffect, useRef } from 'react';

/** Tells the style sheet beyond which edges a row goes on. */
export function markEdges(row: HTMLElement): void {
  // In Arabic the way is counted from the right, in negative numbers.
  const passed = Math.abs(row.scrollLeft);
  row.toggleAttribute('data-before', passed > 1);
  row.toggleAttribute('data-after', passed < row.scrollWidth - row.clientWidth - 1);
}

/** For a row that scrolls where it doesn't fit. */
export function useFadingEdges<Kind extends HTMLElement>(): RefObject<Kind | null> {
  const ref = useRef<Kind>(null);
  useLayoutEffect(() => {
    const row = ref.current!;
    const mark = () => markEdges(row);
    const observer = new ResizeObserver(mark);
    for (const element of [row, ...row.children]) observer.observe(element);
    row.addEventListener('scroll', mark, { passive: true });
    return () => {
      observer.disconnect();
      row.removeEventListener('scroll', mark);
    };
  }, []);
  return ref;
}
