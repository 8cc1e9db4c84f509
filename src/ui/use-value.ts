import { useLayoutEffect, useReducer, useSyncExternalStore } from 'react';
import type { Listenable, ValueNotifier } from '#base/notifier.ts';

/** The notifier's value; the view is drawn again when it changes. */
export function useValue<T>(notifier: ValueNotifier<T>): T {
  return useSyncExternalStore(
    (listener) => notifier.listen(listener),
    () => notifier.value,
  );
}

/** Draws the view again whenever the thing says that it has changed. */
export function useListenable(thing: Listenable | undefined): void {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  // Before anything else can change it: what is told until then would be missed.
  useLayoutEffect(() => thing?.listen(redraw), [thing]);
}
