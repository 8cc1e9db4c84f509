import { AnimatedValue } from './animated-value.ts';
import { arrive } from './curves.ts';
import { motionDuration } from './reduced-motion.ts';

const glideMs = 320;
const touches = ['pointerdown', 'wheel', 'keydown'] as const;

/** Brings a scrolling element to its start; a finger on it stops the glide. */
export async function scrollToTop(
  element: HTMLElement,
  { glide }: { readonly glide: boolean },
): Promise<void> {
  if (!glide || element.scrollTop <= 0) {
    element.scrollTop = 0;
    return;
  }
  const position = new AnimatedValue({ value: element.scrollTop });
  const stop = () => position.stop();
  position.listen(() => {
    element.scrollTop = position.value;
  });
  for (const name of touches) element.addEventListener(name, stop, { passive: true });
  await position.animateTo(0, { durationMs: motionDuration(glideMs), curve: arrive });
  for (const name of touches) element.removeEventListener(name, stop);
}
