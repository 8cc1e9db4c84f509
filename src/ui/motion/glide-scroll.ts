/*
 * Clamps the goal to what the element can scroll to, then lets an `AnimatedValue` write
 * `scrollTop` on each frame until it arrives or an input event stops it.
 */
import { AnimatedValue } from './animated-value.ts';
import type { Curve } from './curves.ts';
import { motionDuration } from './reduced-motion.ts';

const touches = ['pointerdown', 'wheel', 'keydown'] as const;

interface Glide {
  readonly durationMs: number;
  readonly curve: Curve;
}

/** Brings a place of a scrolling element into view; a finger on it stops the glide. */
export async function glideScroll(
  element: HTMLElement,
  top: number,
  { durationMs, curve }: Glide,
): Promise<boolean> {
  // With a content of 1000px in a view of 400, a wish for 800 becomes 600.
  const lowest = element.scrollHeight - element.clientHeight;
  const target = Math.max(0, Math.min(top, lowest));
  if (Math.abs(target - element.scrollTop) < 0.5) return true;
  const position = new AnimatedValue({ value: element.scrollTop });
  const stop = () => position.stop();
  position.listen(() => {
    element.scrollTop = position.value;
  });
  for (const name of touches) element.addEventListener(name, stop, { passive: true });
  // A stop settles this promise with false, so the listeners are removed in both cases.
  const hasArrived = await position.animateTo(target, {
    durationMs: motionDuration(durationMs),
    curve,
  });
  for (const name of touches) element.removeEventListener(name, stop);
  return hasArrived;
}
