import {
  startTransition,
  useCallback,
  useLayoutEffect,
  useReducer,
  useRef,
  useSyncExternalStore,
} from 'react';
import type { Listenable, Listener, ValueNotifier } from '#base/notifier.ts';
import { isPageAtRest } from '#platform/page-rest.ts';
import { useMotionSettings } from './motion/activity.tsx';

/** The notifier's value; the view is drawn again when it changes. */
export function useValue<T>(notifier: ValueNotifier<T>): T {
  // A new function would be taken for a new source: some are read anew for each who comes.
  const listen = useCallback((listener: Listener) => notifier.listen(listener), [notifier]);
  return useSyncExternalStore(listen, () => notifier.value);
}

/** What people look at has moved into place by then. */
const restMs = 500;

/**
 * Draws the view again whenever the thing says that it has changed: at once where people look at
 * it, and elsewhere a little later, once nothing is scrolled, or when it comes into sight.
 */
export function useListenable(thing: Listenable | undefined): void {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const { active } = useMotionSettings();
  const isSeen = useRef(active);
  isSeen.current = active;
  // Before anything else can change it: what is told until then would be missed.
  useLayoutEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const redrawUnseen = () => {
      if (isPageAtRest()) startTransition(redraw);
      else timer = setTimeout(redrawUnseen, restMs);
    };
    const stop = thing?.listen(() => {
      clearTimeout(timer);
      if (isSeen.current) redraw();
      else timer = setTimeout(redrawUnseen, restMs);
    });
    return () => {
      stop?.();
      clearTimeout(timer);
    };
  }, [thing]);
}
