/*
 * Reports the share of a scrolling element that a reader has reached, once scrolling comes to
 * rest. One effect owns the tracker for the current text, the other listens to the element, and
 * they meet in the tracker ref. Scrolling counts only after a wheel, touch, key or pointer event.
 */
import { type RefObject, useEffect, useRef } from 'react';
import { ContentProgressTracker } from '#services/content-progress.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';

const reading = ['wheel', 'touchmove', 'keydown', 'pointerdown'] as const;
const restMs = 160;

const shareSeen = (element: HTMLElement): number | undefined => {
  const { scrollTop, scrollHeight, clientHeight, scrollLeft, scrollWidth, clientWidth } = element;
  // With 3000 of content in a window of 1000, a scrollTop of 500 gives 0.25. Sideways scrolling
  // goes first, and its offset is negative where columns run from the right. Undefined means there
  // is nothing to scroll.
  const down = scrollHeight - clientHeight;
  const across = scrollWidth - clientWidth;
  if (across > 0) return Math.abs(scrollLeft) / across;
  return down > 0 ? scrollTop / down : undefined;
};

/** Tells how far something was read, not how far it has scrolled by itself. */
export function useContentProgress(
  scroller: RefObject<HTMLElement | null>,
  kind: ConstructorParameters<typeof ContentProgressTracker>[0],
  id: string | undefined,
  /** Another one has an element of its own that scrolls. */
  layout = '',
): void {
  const layer = useLayer();
  const tracker = useRef<ContentProgressTracker>(undefined);
  useEffect(() => {
    if (id === undefined || layer?.isPersonal) return;
    tracker.current = new ContentProgressTracker(kind, id);
    tracker.current.start();
  }, [kind, id, layer]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the element is another one then
  useEffect(() => {
    const element = scroller.current!;
    let isReading = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const arm = () => {
      isReading = true;
    };
    const rest = () => {
      const share = shareSeen(element);
      if (isReading && share !== undefined) tracker.current?.report(share);
      // Disarmed after each rest, so a later scroll made by code is not reported.
      isReading = false;
    };
    const scroll = () => {
      // Every scroll event starts the wait anew.
      clearTimeout(timer);
      timer = setTimeout(rest, restMs);
    };
    for (const name of reading) element.addEventListener(name, arm, { passive: true });
    element.addEventListener('scroll', scroll, { passive: true });
    return () => {
      clearTimeout(timer);
      for (const name of reading) element.removeEventListener(name, arm);
      element.removeEventListener('scroll', scroll);
    };
  }, [scroller, layout]);
}
