/*
 * Turns scrolling by hand into a narrow or wide dock. ScrollIntent adds up pixels of one
 * direction: 10 and then 15 down make 25, past its limit of 24, and the dock narrows.
 */
import { useEffect } from 'react';
import type { PaperScroll } from '#reading/paper/paper-scroll.ts';
import type { DockMotion } from './dock-motion.ts';
import { ScrollIntent } from './scroll-intent.ts';

const topPixels = 4;

/** Makes room while people read on, and comes back when they look for something, or at the top. */
export function useDockShrink(scroll: PaperScroll | undefined, motion: DockMotion): void {
  useEffect(() => {
    if (!scroll) return;
    const { element } = scroll;
    const intent = new ScrollIntent();
    // What motion was last told, so that it hears only of changes.
    let isNarrow = false;
    const setNarrow = (next: boolean) => {
      if (next !== isNarrow) motion.setNarrow(next);
      isNarrow = next;
    };
    const stops = [
      scroll.listenToHand((pixels) => {
        const { scrollTop, scrollHeight, clientHeight } = element;
        // Past the lower end the paper is springing back, which says nothing about the reader.
        if (motion.isOpen.value || scrollTop > scrollHeight - clientHeight) return;
        const next = intent.take(pixels);
        if (next !== undefined) setNarrow(next);
      }),
      motion.isOpen.listen(() => {
        // Without this, scrolling down after the dock has closed would pass for no change.
        if (motion.isOpen.value) isNarrow = false;
      }),
    ];
    const heedTop = () => {
      if (element.scrollTop > topPixels) return;
      // Pixels from before the top must not count towards the next narrowing.
      intent.reset();
      setNarrow(false);
    };
    element.addEventListener('scroll', heedTop, { passive: true });
    return () => {
      element.removeEventListener('scroll', heedTop);
      for (const stop of stops) stop();
    };
  }, [scroll, motion]);
}
