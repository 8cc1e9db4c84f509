import { useRef } from 'react';
import { useMotionSettings } from '#ui/motion/activity.tsx';

/** Until then nobody has begun to read. */
const glanceMs = 1000;

/** What comes while a text is being read would push it away: it waits for the next text. */
export function useEarly<Value>(value: Value | undefined): Value | undefined {
  const { active } = useMotionSettings();
  const seenSinceMs = useRef<number>(undefined);
  const taken = useRef(value);
  if (active) seenSinceMs.current ??= performance.now();
  const isRead = performance.now() - (seenSinceMs.current ?? Number.POSITIVE_INFINITY) > glanceMs;
  if (taken.current !== undefined || !isRead) taken.current = value;
  return taken.current;
}
