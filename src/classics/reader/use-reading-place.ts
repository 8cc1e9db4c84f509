import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { arrive } from '#ui/motion/curves.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';

interface TopParagraph {
  readonly anchor: string;
  /** How far its upper edge is below that of the page. */
  readonly offset: number;
}

/** Nothing at the very top, where the page stays whatever changes. */
function topParagraph(scroller: HTMLElement): TopParagraph | undefined {
  if (scroller.scrollTop <= 0) return undefined;
  const edge = scroller.getBoundingClientRect().top;
  for (const paragraph of scroller.querySelectorAll<HTMLElement>('[data-anchor]')) {
    const { top, bottom } = paragraph.getBoundingClientRect();
    if (bottom > edge + 8) return { anchor: paragraph.dataset.anchor!, offset: top - edge };
  }
  return undefined;
}

const elementWith = (scroller: HTMLElement, anchor: string): HTMLElement | undefined =>
  [...scroller.querySelectorAll<HTMLElement>('[data-anchor]')].find(
    ({ dataset }) => dataset.anchor === anchor,
  );

/** How far below the top of the page the passage stands that people came for. */
export type ArrivalTop = (pageHeight: number) => number;

const upperThird: ArrivalTop = (height) => 0.3 * height;

interface ReadingPlace {
  readonly scroller: RefObject<HTMLElement | null>;
  readonly arrival: string | undefined;
  readonly arrivalTop?: ArrivalTop | undefined;
  /** Another one means that the same text is laid out anew. */
  readonly look: string;
}

/** Begins at a passage, and keeps the one being read in its place whatever changes around it. */
export function useReadingPlace(reading: ReadingPlace): void {
  const { scroller, arrival, arrivalTop = upperThird, look } = reading;
  const place = useRef<TopParagraph | undefined>(undefined);

  useLayoutEffect(() => {
    const element = scroller.current!;
    const target = arrival && elementWith(element, arrival);
    const above = target
      ? target.getBoundingClientRect().top - element.getBoundingClientRect().top
      : -element.scrollTop;
    element.scrollTop += target ? above - arrivalTop(element.clientHeight) : above;
    place.current = topParagraph(element);
  }, [scroller, arrival, arrivalTop]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look moves the paragraphs
  useLayoutEffect(() => keepPlace(scroller.current!, place.current), [scroller, look]);

  useEffect(() => {
    const element = scroller.current!;
    const note = () => {
      place.current = topParagraph(element);
    };
    const observer = new ResizeObserver(() => keepPlace(element, place.current));
    observer.observe(element.firstElementChild!);
    element.addEventListener('scroll', note, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', note);
    };
  }, [scroller]);
}

function keepPlace(element: HTMLElement, place: TopParagraph | undefined): void {
  const paragraph = place && elementWith(element, place.anchor);
  if (!paragraph) return;
  const top = paragraph.getBoundingClientRect().top - element.getBoundingClientRect().top;
  element.scrollTop += top - place.offset;
}

const gapAbove = 24;

/** Brings a paragraph to the top; the keys go on from there. */
export function goToParagraph(scroller: HTMLElement, anchor: string): void {
  const paragraph = elementWith(scroller, anchor);
  if (!paragraph) return;
  const top = paragraph.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
  void glideScroll(scroller, scroller.scrollTop + top - gapAbove, {
    durationMs: 320,
    curve: arrive,
  });
  paragraph.focus({ preventScroll: true });
}
