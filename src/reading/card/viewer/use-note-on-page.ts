import { type RefObject, useEffect } from 'react';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { isOnControl } from './card-taps.ts';
import type { SignFaceState } from './sign-face-state.ts';

/**
 * For a card that lies on a page which scrolls: what is written is in sight, whatever keys come up,
 * and a tap beside it ends it.
 */
export function useNoteOnPage(scroller: RefObject<HTMLElement | null>, face: SignFaceState): void {
  const { noteIsOpen } = face;
  const { keyboardHeight } = useWindowData();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keyboard may come to lie over it
  useEffect(() => {
    if (!noteIsOpen) return;
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
    scroller.current?.querySelector('textarea')?.scrollIntoView({ block: 'nearest', behavior });
  }, [scroller, noteIsOpen, keyboardHeight]);

  useEffect(() => {
    if (!noteIsOpen) return;
    const end = (event: MouseEvent) => {
      if (!isOnControl(event)) face.closeNotePanel();
    };
    document.addEventListener('click', end);
    return () => document.removeEventListener('click', end);
  }, [noteIsOpen, face]);
}
