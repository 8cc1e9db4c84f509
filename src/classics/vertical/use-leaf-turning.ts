/*
 * Binds keys, wheel, focus and scrolling of one scroller to its leaves. Keys and wheel go through
 * turnLeaves, which counts from the leaf still on its way; focus goes straight to the leaf that
 * holds it. Whatever moved the scroller, its scroll events report the leaf through onLeaf. A new
 * onLeaf binds everything again, so callers should keep it stable.
 */
import { type RefObject, useEffect } from 'react';
import { ownKey } from '#ui/controls/own-key.ts';
import {
  isTurnedByHand,
  leafShown,
  leavesOf,
  noteRest,
  turnLeaves,
  turnToLeaf,
} from './turn-leaves.ts';

const stepOfKey: Readonly<Record<string, number>> = {
  ArrowLeft: 1,
  PageDown: 1,
  ArrowRight: -1,
  PageUp: -1,
};

/** A wheel that is turned on sends many steps, of which only the first turns a leaf. */
const wheelRestMs = 180;
const scrollRestMs = 150;

/** Turns the leaves by keys and by the wheel, and tells which one is in view. */
export function useLeafTurning(
  scroller: RefObject<HTMLElement | null>,
  onLeaf: (place: number, isTurnedByHand: boolean) => void,
): void {
  useEffect(() => {
    const element = scroller.current!;
    const ends = new AbortController();
    const { signal } = ends;

    const press = (event: KeyboardEvent) => {
      const step = stepOfKey[ownKey(event)];
      const target = event.target as Node;
      const reader = element.parentElement!;
      const isHere = reader.contains(target) || target.contains(reader);
      // Keys count from inside the reader, or from an element around it, such as the body when
      // nothing has the focus; a key already handled elsewhere is left alone.
      if (step === undefined || event.defaultPrevented || !isHere || event.shiftKey) return;
      event.preventDefault();
      const leaf = turnLeaves(element, step);
      // The focus moves along only if it was on a leaf. Without preventScroll the browser would
      // jump to the button and spoil the smooth turn.
      if (element.contains(document.activeElement))
        leaf?.querySelector('button')?.focus({ preventScroll: true });
    };
    document.addEventListener('keydown', press, { signal });

    let lastWheelMs = 0;
    const wheel = (event: WheelEvent) => {
      if (event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY)) return;
      event.preventDefault();
      // Measured from the last step, not from the last turn: steps at 1000, 1100 and 1250 ms turn
      // one leaf, and the next turn needs a pause of over 180 ms.
      const isNew = event.timeStamp - lastWheelMs > wheelRestMs;
      if (isNew) turnLeaves(element, Math.sign(event.deltaY));
      lastWheelMs = event.timeStamp;
    };
    element.addEventListener('wheel', wheel, { passive: false, signal });

    // The arrow keys, or a screen reader, went on to a paragraph of another leaf.
    const follow = ({ target }: FocusEvent) => {
      const leaf = (target as Element).closest<HTMLElement>('[data-leaf]');
      if (leaf && leavesOf(element).indexOf(leaf) !== leafShown(element)) turnToLeaf(element, leaf);
    };
    element.addEventListener('focusin', follow, { signal });

    let timer: ReturnType<typeof setTimeout> | undefined;
    const scroll = () => {
      onLeaf(leafShown(element), isTurnedByHand(element));
      clearTimeout(timer);
      // Each scroll event puts this off, so the target and the mark of a placed leaf last until
      // the scroller has been still for 150 ms.
      timer = setTimeout(() => noteRest(element), scrollRestMs);
    };
    element.addEventListener('scroll', scroll, { passive: true, signal });
    return () => {
      clearTimeout(timer);
      ends.abort();
    };
  }, [scroller, onLeaf]);
}
