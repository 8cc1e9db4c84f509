import { clamp } from '#base/numbers.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';

export const leavesOf = (scroller: HTMLElement): readonly HTMLElement[] => [
  ...scroller.querySelectorAll<HTMLElement>('[data-leaf]'),
];

/** Where a leaf lies that is still on its way; the ways of two quick turns add up. */
const targets = new WeakMap<HTMLElement, number>();
/** Nobody turned these: the text was laid out anew, or has just been opened. */
const placed = new WeakSet<HTMLElement>();

export function leafShown(scroller: HTMLElement): number {
  return Math.round(Math.abs(scroller.scrollLeft) / Math.max(1, scroller.clientWidth));
}

/** The next leaf comes in from the left. */
export function turnToLeaf(
  scroller: HTMLElement,
  leaf: HTMLElement,
  pace: 'smoothly' | 'at once' = 'smoothly',
): void {
  const place = leavesOf(scroller).indexOf(leaf);
  const left = -place * scroller.clientWidth;
  const isThere = Math.abs(scroller.scrollLeft - left) < 1;
  if (isThere && !targets.has(scroller)) return;
  targets.set(scroller, place);
  if (pace === 'at once') placed.add(scroller);
  else placed.delete(scroller);
  scroller.scrollTo({
    left,
    behavior: pace === 'at once' || prefersReducedMotion() ? 'instant' : 'smooth',
  });
}

/** Turns so many leaves onward, and tells at which one it stops. */
export function turnLeaves(scroller: HTMLElement, count: number): HTMLElement | undefined {
  const leaves = leavesOf(scroller);
  const from = targets.get(scroller) ?? leafShown(scroller);
  const leaf = leaves[clamp(from + count, 0, leaves.length - 1)];
  if (leaf) turnToLeaf(scroller, leaf);
  return leaf;
}

export const isTurnedByHand = (scroller: HTMLElement): boolean => !placed.has(scroller);

/** A finger may have stopped the leaf on its way. */
export const noteRest = (scroller: HTMLElement): void => {
  targets.delete(scroller);
  placed.delete(scroller);
};
