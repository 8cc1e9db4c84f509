import { type RefObject, useLayoutEffect } from 'react';
import { clamp } from '#base/numbers.ts';
import { scrollerAround } from '#ui/layout/scroller-around.ts';

/** The piece of text at the top of a page, how much of it has gone by, and what is still above. */
export interface ReadingPlace {
  readonly piece: string;
  readonly share: number;
  readonly below: number;
}

const topIn = (scroller: Element, piece: HTMLElement): number =>
  piece.getBoundingClientRect().top - scroller.getBoundingClientRect().top;

/** Nothing at the very beginning, where the page stays whatever changes. */
function placeIn(scroller: Element): ReadingPlace | undefined {
  if (scroller.scrollTop <= 0) return undefined;
  const pieces = [...scroller.querySelectorAll<HTMLElement>('[data-piece]')];
  const piece = pieces.find((each) => topIn(scroller, each) + each.offsetHeight > 0);
  if (!piece) return undefined;
  const top = topIn(scroller, piece);
  return {
    piece: piece.dataset.piece!,
    share: clamp(-top / piece.offsetHeight, 0, 1),
    below: Math.max(0, top),
  };
}

function goTo(scroller: Element, { piece, share, below }: ReadingPlace): void {
  const element = scroller.querySelector<HTMLElement>(`[data-piece="${piece}"]`);
  if (!element) return;
  scroller.scrollTop += topIn(scroller, element) + share * element.offsetHeight - below;
}

/** Keeps what is being read at the top, however the text is laid out anew. */
export function useKeptPlace(
  text: RefObject<HTMLElement | null>,
  place: RefObject<ReadingPlace | undefined>,
): void {
  useLayoutEffect(() => {
    const element = text.current!;
    const scroller = scrollerAround(element) ?? document.documentElement;
    let kept: { readonly top: number; readonly place: ReadingPlace | undefined } | undefined;
    const keep = () => {
      if (element.offsetHeight === 0) return;
      if (place.current) goTo(scroller, place.current);
      kept = { top: scroller.scrollTop, place: place.current };
    };
    const note = () => {
      place.current = scroller.scrollTop === kept?.top ? kept.place : placeIn(scroller);
    };
    keep();
    const observer = new ResizeObserver(keep);
    observer.observe(element);
    scroller.addEventListener('scroll', note, { passive: true });
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', note);
    };
  }, [text, place]);
}
