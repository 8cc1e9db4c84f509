import { useRef, useState } from 'react';
import type { DeskFrame } from '#services/desk-frame.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';

/** Whether things on a face may move now: it is looked at, and nobody wants it to keep still. */
export function useMayMove({ isStill }: Pick<DeskFrame, 'isStill'>): boolean {
  const { active } = useMotionSettings();
  return active && !isStill;
}

interface Leaving<Shown> {
  /** What was shown before, while it moves out of the way. */
  readonly leaving: Shown | undefined;
  readonly onGone: () => void;
}

/**
 * Keeps what a face has shown so far until it has moved away from what comes after it. Whatever
 * keeps it from moving leaves the new one there, whole.
 */
export function useLeaving<Shown>(
  shown: Shown,
  key: string,
  mayLeave: (before: Shown) => boolean,
): Leaving<Shown> {
  const last = useRef({ key, shown });
  const [leaving, setLeaving] = useState<Shown>();
  const before = last.current;
  last.current = { key, shown };
  if (before.key !== key) setLeaving(mayLeave(before.shown) ? before.shown : undefined);
  return { leaving, onGone: () => setLeaving(undefined) };
}
