/*
 * Carries out what the home state asks of the DOM, looking scrollers up by data attribute at the
 * moment of each call, so one that isn't mounted is skipped.
 */
import { scrollToTop } from '#ui/motion/scroll-to-top.ts';
import type { HomeScreen } from '../state/home-core.ts';

/** What the home screen's state may ask of the views in an element. */
export function homeScreenIn(root: HTMLElement): HomeScreen {
  const scrollerOf = (name: string) => root.querySelector<HTMLElement>(`[data-${name}]`);
  return {
    dismissKeyboard() {
      const focused = document.activeElement;
      // A textarea outside root keeps its focus.
      if (focused instanceof HTMLTextAreaElement && root.contains(focused)) focused.blur();
    },
    scrollPanelToTop(durationMs) {
      const scroller = scrollerOf('home-scroller');
      if (scroller) void scrollToTop(scroller, { glide: durationMs > 0 });
    },
    scrollPageToTop() {
      const scroller = scrollerOf('home-page-scroller');
      if (scroller) scroller.scrollTop = 0;
    },
  };
}
