import { type RefObject, useLayoutEffect, useState } from 'react';

/** The part of something long that is in view, or soon may be, from its own top on. */
export interface Span {
  readonly top: number;
  readonly bottom: number;
}

/** Told anew only after so many pixels: within them nothing comes or goes. */
const stepPixels = 200;

/** A span of something inside, as it is from the top of the whole. */
export const spanFrom = (offset: number, { top, bottom }: Span): Span => ({
  top: top + offset,
  bottom: bottom + offset,
});

const nowhere: Span = { top: 0, bottom: 0 };

export function useSeenSpan(
  scroller: HTMLElement | null,
  content: RefObject<HTMLElement | null>,
): Span {
  const [span, setSpan] = useState(nowhere);
  useLayoutEffect(() => {
    if (!scroller) return;
    const read = () => {
      const element = content.current;
      if (!element) return;
      const view = scroller.getBoundingClientRect();
      const above = view.top - element.getBoundingClientRect().top;
      const ahead = view.height;
      const top = Math.floor((above - ahead) / stepPixels) * stepPixels;
      const bottom = Math.ceil((above + view.height + ahead) / stepPixels) * stepPixels;
      setSpan((known) => (known.top === top && known.bottom === bottom ? known : { top, bottom }));
    };
    read();
    scroller.addEventListener('scroll', read, { passive: true });
    const observer = new ResizeObserver(read);
    observer.observe(scroller);
    if (scroller.firstElementChild) observer.observe(scroller.firstElementChild);
    return () => {
      scroller.removeEventListener('scroll', read);
      observer.disconnect();
    };
  }, [scroller, content]);
  return span;
}
