/*
 * Ties one ShelfWash to a shelf element for as long as the component is mounted. A hold that
 * starts on a slip begins the wash, and the finger's later moves and release go to that same
 * object. Effects end the wash when the shelf goes out of sight or unmounts, and register the hook
 * that plays the return of a restored sign.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { globalRectOf } from '#ui/gestures/global-rect.ts';
import { trackHold } from '#ui/gestures/track-hold.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import type { KeptSigns } from '../use-kept-signs.ts';
import { ShelfWash } from './shelf-wash.ts';

const slotOf = (shelf: Element | null, signId: string): Element | null =>
  shelf?.querySelector(`[data-slip="${CSS.escape(signId)}"]`) ?? null;

/** Lets the slips inside an element be held until they are washed away, and brings them back. */
export function useShelfWash(shelf: HTMLElement | null, { signs, readings: own }: KeptSigns) {
  const { readings, sound } = useServices();
  const { active, onTop } = useMotionSettings();
  const isInSight = active && onTop;
  // The wash is made once and its listeners outlive many renders, so they read the current shelf,
  // signs and sight from here; captured values would go stale.
  const latest = useRef({ shelf, signs, own, isInSight });
  latest.current = { shelf, signs, own, isInSight };
  const [wash] = useState(
    () =>
      new ShelfWash({
        readings,
        sound,
        rectOf: (signId) => globalRectOf(slotOf(latest.current.shelf, signId)),
      }),
  );

  useEffect(() => {
    if (!shelf) return;
    return trackHold(shelf, {
      onHold(at) {
        const signId = at.target.closest<HTMLElement>('[data-slip]')?.dataset.slip;
        const sign = latest.current.signs.find(({ id }) => id === signId);
        // False when the hold began outside a slip, when its sign is no longer listed, or when the
        // wash refuses it.
        return sign !== undefined && wash.begin(sign, at, latest.current.own);
      },
      onMove: (distance) => wash.move(distance),
      onEnd: () => wash.letGo(),
    });
  }, [shelf, wash]);

  useEffect(() => {
    if (!isInSight) wash.leave();
  }, [isInSight, wash]);
  useEffect(() => () => wash.leave(), [wash]);

  useEffect(() => {
    const bringBack = async (sign: SignResult) => {
      if (!latest.current.isInSight) return;
      // By then the shelf has made room for it.
      await new Promise<void>((resolve) => void afterNextFrame(resolve));
      await wash.bringBack(sign);
    };
    readings.shelfRestoreHook = bringBack;
    return () => {
      // Cleared only while it is still this hook, so a cleanup can't remove one that was set
      // later.
      if (readings.shelfRestoreHook === bringBack) readings.shelfRestoreHook = undefined;
    };
  }, [readings, wash]);

  const washByKey = useCallback(
    (sign: SignResult) => void wash.washAtOnce(sign, latest.current.own),
    [wash],
  );
  return { wash, washByKey };
}
