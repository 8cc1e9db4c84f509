import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { arrive } from '#ui/motion/curves.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';
import { turnToLeaf } from '../vertical/turn-leaves.ts';

interface TopParagraph {
  readonly anchor: string;
  /** How much of it has gone by already, from 0 to 1. */
  readonly share: number;
  /** How far its upper edge is below that of the page. */
  readonly offset: number;
}

/** A paragraph in columns is a piece of each page on which it stands. */
const piecesWith = (scroller: HTMLElement, anchor: string): readonly HTMLElement[] =>
  [...scroller.querySelectorAll<HTMLElement>('[data-anchor]')].filter(
    ({ dataset }) => dataset.anchor === anchor,
  );

const isOnPage = (piece: HTMLElement): boolean => piece.closest('[data-page]') !== null;
const leafOf = (piece: HTMLElement): HTMLElement | null => piece.closest('[data-leaf]');

/** The first piece that isn't wholly above the page, or on a leaf that was turned. */
function firstInView(scroller: HTMLElement): HTMLElement | undefined {
  const box = scroller.getBoundingClientRect();
  const pieces = scroller.querySelectorAll<HTMLElement>('[data-anchor]');
  // They follow each other, so half of them are ruled out by each look.
  let first = 0;
  let end = pieces.length;
  while (first < end) {
    const middle = (first + end) >> 1;
    const { bottom, left } = pieces[middle]!.getBoundingClientRect();
    if (bottom <= box.top + 8 || left >= box.right - 8) first = middle + 1;
    else end = middle;
  }
  return pieces[first];
}

/** Nothing at the very beginning, where the page stays whatever changes. */
function topParagraph(scroller: HTMLElement): TopParagraph | undefined {
  if (scroller.scrollTop <= 0 && Math.abs(scroller.scrollLeft) < 1) return undefined;
  const piece = firstInView(scroller);
  if (!piece) return undefined;
  const anchor = piece.dataset.anchor!;
  const { top, height } = piece.getBoundingClientRect();
  const offset = top - scroller.getBoundingClientRect().top;
  if (isOnPage(piece)) {
    const pieces = piecesWith(scroller, anchor);
    return { anchor, offset, share: pieces.indexOf(piece) / pieces.length };
  }
  return { anchor, offset: Math.max(0, offset), share: clamp(-offset / height, 0, 1) };
}

/** Clear of the phone's status bar. */
const gapAbove = ({ firstElementChild }: HTMLElement): number =>
  16 + Number.parseFloat(getComputedStyle(firstElementChild!).paddingTop);

function keepPlace(scroller: HTMLElement, place: TopParagraph | undefined): void {
  const pieces = place ? piecesWith(scroller, place.anchor) : [];
  const piece = pieces[Math.floor((place?.share ?? 0) * pieces.length + 1e-6)] ?? pieces.at(-1);
  if (!place || !piece) return;
  const leaf = leafOf(piece);
  if (leaf) {
    turnToLeaf(scroller, leaf, 'at once');
    return;
  }
  const { top, height } = piece.getBoundingClientRect();
  const from = top - scroller.getBoundingClientRect().top;
  // Lines break anew, and what was partly read goes on at the same share of it.
  const inLines = place.share === 0 ? Math.max(0, place.offset) : -place.share * height;
  // A page is seen from its upper edge, however much of the lines had gone by.
  const onPage = place.offset || gapAbove(scroller);
  scroller.scrollTop += from - (isOnPage(piece) ? onPage : inLines);
}

/** How far below the top of the page the passage stands that people came for. */
export type ArrivalTop = (pageHeight: number) => number;

const upperThird: ArrivalTop = (height) => 0.3 * height;

/** Where somebody reads who has just come. */
function arrivalPlace(
  scroller: HTMLElement,
  anchor: string | undefined,
  top: ArrivalTop,
): TopParagraph | undefined {
  if (anchor === undefined) return undefined;
  return { anchor, share: 0, offset: top(scroller.clientHeight) };
}

const scrolledTo = ({ scrollLeft, scrollTop }: HTMLElement): string =>
  `${Math.round(scrollLeft)} ${Math.round(scrollTop)}`;

interface ReadingPlace {
  readonly scroller: RefObject<HTMLElement | null>;
  readonly arrival: string | undefined;
  readonly arrivalTop?: ArrivalTop | undefined;
  /** Another one means that the same text is laid out anew. */
  readonly look: string;
}

/**
 * Begins at a passage, and keeps the one being read in its place whatever changes around it. Who
 * moves paragraphs without a new look calls what comes back.
 */
export function useReadingPlace(reading: ReadingPlace): () => void {
  const { scroller, arrival, arrivalTop = upperThird, look } = reading;
  const place = useRef<TopParagraph | undefined>(undefined);
  /** Where the page was put last, not by the reader. */
  const kept = useRef('');
  const keep = useCallback(() => {
    const element = scroller.current;
    // What is inside is laid out before it.
    if (!element) return;
    keepPlace(element, place.current);
    kept.current = scrolledTo(element);
  }, [scroller]);

  useLayoutEffect(() => {
    const element = scroller.current!;
    element.scrollTo(0, 0);
    place.current = arrivalPlace(element, arrival, arrivalTop);
  }, [scroller, arrival, arrivalTop]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look moves the paragraphs
  useLayoutEffect(keep, [keep, look, arrival]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look may have another scroller
  useEffect(() => {
    const element = scroller.current!;
    const note = () => {
      if (scrolledTo(element) !== kept.current) place.current = topParagraph(element);
    };
    const observer = new ResizeObserver(keep);
    observer.observe(element.firstElementChild!);
    element.addEventListener('scroll', note, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', note);
    };
  }, [scroller, keep, look]);
  return keep;
}

/** Brings a paragraph to the top, or turns to its leaf; the keys go on from there. */
export function goToParagraph(scroller: HTMLElement, anchor: string): void {
  const [piece] = piecesWith(scroller, anchor);
  if (!piece) return;
  const leaf = leafOf(piece);
  if (leaf) {
    turnToLeaf(scroller, leaf);
  } else {
    const top = piece.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
    void glideScroll(scroller, scroller.scrollTop + top - gapAbove(scroller), {
      durationMs: 320,
      curve: arrive,
    });
  }
  piece.focus({ preventScroll: true });
}
