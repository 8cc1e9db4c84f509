/*
 * Hides its children until the entrance may start, then plays one browser animation with a delay
 * that grows with the index. The start depends on the motion settings and, where there is one, on
 * the entrance window from the context, whose `startMs` tells when it opened. A ref remembers for
 * which generation of the window it has played, so later renders don't play it again.
 */
import {
  type CSSProperties,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { clamp } from '#base/numbers.ts';
import { useMotionSettings } from './activity.tsx';
import { easeOut } from './curves.ts';
import { motionDuration, prefersReducedMotion } from './reduced-motion.ts';
import { EntranceWindowScope, entranceWindowMs } from './timed-reveal.tsx';

/** How long the item waits for those before it; from the fifteenth on nobody waits longer. */
export const staggerDelay = (index: number, stepMs = 36): number => stepMs * clamp(index, 0, 14);

interface FadeSlideInProps {
  readonly index?: number;
  readonly distance?: number;
  readonly startDelayMs?: number;
  /** Plays once more when its window opens again. */
  readonly replay?: boolean;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

/** Fades in and rises into its place, one after the other, when the page has come in. */
export function FadeSlideIn(props: FadeSlideInProps) {
  const { index = 0, distance = 8, startDelayMs = 0, replay = false, children } = props;
  const { active } = useMotionSettings();
  // Hides the global `window` within this component; here it is the entrance window or nothing.
  const window = useContext(EntranceWindowScope);
  const ref = useRef<HTMLDivElement>(null);
  const played = useRef<number | undefined>(undefined);
  const [isWaiting, setWaiting] = useState(true);

  const mayStart = active && (!window || window.startMs !== undefined);
  const generation = window?.generation ?? 0;

  useLayoutEffect(() => {
    if (!mayStart) return;
    const isFirst = played.current === undefined;
    // The effect also runs when the distance or index changes; this keeps such a run from playing
    // again. With `replay`, only a new generation gets past it.
    if (!isFirst && (!replay || played.current === generation)) return;
    played.current = generation;
    setWaiting(false);
    const lateMs = window?.startMs === undefined ? 0 : performance.now() - window.startMs;
    // An item that mounts long after the window opened is shown at once, without an entrance.
    // Without a window it counts as 0 ms late and does play.
    if (lateMs > entranceWindowMs) return;
    const still = prefersReducedMotion();
    const from = { opacity: 0, translate: still ? '0 0' : `0 ${distance}px` };
    // At index 3 the delay is 108 ms, at 20 it is 504, as at 14. The backwards fill takes over the
    // hiding from `isWaiting`, which has just been cleared; without it the item would show during
    // its delay.
    ref.current?.animate([from, { opacity: 1, translate: '0 0' }], {
      delay: still ? 0 : startDelayMs + staggerDelay(index),
      duration: motionDuration(240),
      easing: easeOut.css,
      fill: 'backwards',
    });
  }, [mayStart, generation, replay, window, distance, index, startDelayMs]);

  const style = isWaiting ? { ...props.style, opacity: 0 } : props.style;
  return (
    <div ref={ref} className={props.className} style={style}>
      {children}
    </div>
  );
}
