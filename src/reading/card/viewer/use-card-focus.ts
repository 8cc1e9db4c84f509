import { type RefObject, useEffect, useRef } from 'react';

/** The card that had the focus can't keep it once it is at the side. */
export function useCardFocus(view: RefObject<HTMLElement | null>, current: number): void {
  const focusedCard = useRef(current);
  useEffect(() => {
    if (focusedCard.current === current) return;
    focusedCard.current = current;
    const focused = document.activeElement;
    const isLost = !focused || focused === document.body || focused.closest('[inert]') !== null;
    const shown = view.current?.querySelector<HTMLElement>('[data-card="current"]');
    if (isLost || focused.matches('[data-card]')) shown?.focus({ preventScroll: true });
  }, [view, current]);
}
