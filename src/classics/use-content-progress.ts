import { type RefObject, useEffect } from 'react';
import { ContentProgressTracker } from '#base/content-progress.ts';

const reading = ['wheel', 'touchmove', 'keydown', 'pointerdown'] as const;
const restMs = 160;

/** Tells how far something was read, not how far it has scrolled by itself. */
export function useContentProgress(
  scroller: RefObject<HTMLElement | null>,
  kind: ConstructorParameters<typeof ContentProgressTracker>[0],
  id: string | undefined,
): void {
  useEffect(() => {
    const element = scroller.current!;
    if (id === undefined) return;
    const tracker = new ContentProgressTracker(kind, id);
    tracker.start();
    let isReading = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const arm = () => {
      isReading = true;
    };
    const rest = () => {
      const way = element.scrollHeight - element.clientHeight;
      if (isReading && way > 0) tracker.report(element.scrollTop / way);
      isReading = false;
    };
    const scroll = () => {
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
  }, [scroller, kind, id]);
}
