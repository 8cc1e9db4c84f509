import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

/**
 * Begins a page at one of its sections. When texts above it come later it goes there again, unless
 * the reader has begun to scroll.
 */
export function useStartAt(
  scroller: RefObject<HTMLElement | null>,
  section: string | undefined,
  arrived?: unknown,
): void {
  const hasMoved = useRef(false);
  useEffect(() => {
    const element = scroller.current!;
    const note = () => {
      hasMoved.current = true;
    };
    const kinds = ['pointerdown', 'wheel', 'keydown'] as const;
    for (const kind of kinds) element.addEventListener(kind, note, { passive: true });
    return () => {
      for (const kind of kinds) element.removeEventListener(kind, note);
    };
  }, [scroller]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what arrives moves the section
  useLayoutEffect(() => {
    if (section === undefined || hasMoved.current) return;
    scroller.current?.querySelector(`[data-section="${section}"]`)?.scrollIntoView();
  }, [scroller, section, arrived]);
}
