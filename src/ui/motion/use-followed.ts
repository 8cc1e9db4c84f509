import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { Listenable } from '#base/notifier.ts';

/**
 * Lets an element follow what moves, past React: it is painted anew whenever one of the sources
 * tells of a change, and when the view is drawn.
 */
export function useFollowed<Kind extends HTMLElement>(
  sources: readonly Listenable[],
  paint: (element: Kind) => void,
): RefObject<Kind | null> {
  const ref = useRef<Kind>(null);
  const latest = useRef(paint);
  latest.current = paint;
  useLayoutEffect(() => {
    if (ref.current) latest.current(ref.current);
  });
  useLayoutEffect(() => {
    const draw = () => {
      if (ref.current) latest.current(ref.current);
    };
    const stops = sources.map((source) => source.listen(draw));
    return () => {
      for (const stop of stops) stop();
    };
    // biome-ignore lint/correctness/useExhaustiveDependencies: each source counts, not their list
  }, sources);
  return ref;
}
