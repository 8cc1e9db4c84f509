/*
 * Animates the Sun's approach on the ring in two stages and turns the progress into values to
 * paint. Once the route has settled and the delay has passed, the first animated value carries the
 * Sun along its arc; when that run completes, the second changes the arc's opacity and the glow.
 * Both values are shared: the timed sequence writes them and sunOf reads them at the moment it is
 * called. A painter must therefore listen to them and call sunOf again on a change.
 */
import { useEffect, useRef, useState } from 'react';
import type { Listenable } from '#base/notifier.ts';
import { wrapDegrees } from '#calendar/angles.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic, leave, linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { SunOnRing } from '../rings/ecliptic-ring-painter.ts';

type SunDay = Pick<DayContext, 'currentTerm' | 'sunLongitude'>;

const restingOpacity = 0.22;

/** The arc that leads to the Sun begins with the term before the present one. */
export const restingSun = ({ currentTerm, sunLongitude }: SunDay): SunOnRing => ({
  sunLongitude,
  arcStart: solarTerms[(currentTerm.index + 23) % 24]!.longitude,
  arcOpacity: restingOpacity,
});

const travel = cubic(0.05, 0.7, 0.1, 1);
const swell = cubic(0.3, 1.25, 0.55, 1);

interface SunArrivalOptions {
  readonly delayMs?: number;
  /** The Sun has come to its place; not told where nothing moves. */
  readonly onArrived?: () => void;
}

export interface SunArrival {
  readonly sunOf: (day: SunDay) => SunOnRing;
  readonly moving: readonly Listenable[];
}

/** Once the page is there the Sun travels to its place; then its arc pales and its glow swells. */
export function useSunArrival({ delayMs = 0, onArrived }: SunArrivalOptions = {}): SunArrival {
  // Made once for the life of the component, so the pair keeps its identity and can serve as a
  // dependency of effects and memos.
  const [moving] = useState(() => [new AnimatedValue(), new AnimatedValue()] as const);
  const [way, rest] = moving;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useAfterRouteSettled(() => {
    if (prefersReducedMotion()) {
      for (const value of moving) value.jumpTo(1);
      return;
    }
    timer.current = setTimeout(async () => {
      // A run that does not complete ends the sequence here: onArrived is not called and the
      // second stage does not start.
      if (!(await way.animateTo(1, { durationMs: 400, curve: travel }))) return;
      onArrived?.();
      void rest.animateTo(1, { durationMs: 160, curve: linear });
    }, delayMs);
  });
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      for (const value of moving) value.stop();
    },
    [moving],
  );
  const sunOf = (day: SunDay): SunOnRing => {
    const { sunLongitude, arcStart } = restingSun(day);
    // Wrapping the difference keeps the path right across 0 degrees: from 345 to 5 it is 20, so
    // halfway the Sun stands at 355, not at 175.
    return {
      sunLongitude: arcStart + wrapDegrees(sunLongitude - arcStart) * way.value,
      arcStart,
      arcOpacity: restingOpacity + 0.4 * (1 - leave(rest.value)),
      sunGlowRadius: 14 + 6 * swell(rest.value),
    };
  };
  return { sunOf, moving };
}
