import { arrive } from './curves.ts';
import { glideScroll } from './glide-scroll.ts';

/** Brings a scrolling element to its start; a finger on it stops the glide. */
export async function scrollToTop(
  element: HTMLElement,
  { glide }: { readonly glide: boolean },
): Promise<void> {
  if (glide) await glideScroll(element, 0, { durationMs: 320, curve: arrive });
  else element.scrollTop = 0;
}
