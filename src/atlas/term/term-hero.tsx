/*
 * Draws the ring of the year with the term's motif inside it, and sets the ring moving when the
 * page arrives. Two motions run side by side: the Sun's arrival, and a turn that brings the ring
 * from the angle at which it was handed over to its resting place. Their animated values go to
 * StillRing as one list, along with functions that compute the ring's content and angle from the
 * current values. All sizes derive from the given width.
 */
import { type CSSProperties, useEffect, useMemo, useState } from 'react';
import { signedAngleDiff } from '#calendar/angles.ts';
import type { SolarTermTime } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { useServices } from '#services/use-services.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { RingBackdrop, TermMotifFigure } from '../figures/figures.tsx';
import { LateFigure } from '../figures/late-figure.tsx';
import { type EclipticRing, EclipticRingPainter } from '../rings/ecliptic-ring-painter.ts';
import { termPlaces } from '../rings/ring-places.ts';
import { StillRing } from '../rings/still-ring.tsx';
import { useSunArrival } from './sun-arrival.ts';
import styles from './term-hero.module.css';

const inPlace = cubic(0.2, 0, 0, 1);

/** How far the ring is from its place, in degrees: the shorter way home from where a dial stood. */
function useTurnHome(ringAngle: number | undefined): AnimatedValue {
  // The angle is read on the first render alone; a later change of ringAngle does not turn the
  // ring. Without an angle, or with reduced motion, the value starts at 0 and the effect below has
  // nothing to animate.
  const [turn] = useState(() => {
    const away = ringAngle === undefined ? 0 : signedAngleDiff(ringAngle, 7.5);
    return new AnimatedValue({ value: prefersReducedMotion() ? 0 : away });
  });
  useAfterRouteSettled(() => {
    if (turn.value !== 0) void turn.animateTo(0, { durationMs: 320, curve: inPlace });
  });
  useEffect(() => () => turn.stop(), [turn]);
  return turn;
}

interface TermHeroProps {
  readonly term: SolarTermTime;
  readonly day: DayContext;
  readonly width: number;
  readonly ringAngle?: number | undefined;
}

/** The term's drawing within the year's ring, which has the term at its top. */
export function TermHero({ term, day, width, ringAngle }: TermHeroProps) {
  const { sound } = useServices();
  const arrival = useSunArrival({ onArrived: () => sound.lightHaptic() });
  const turn = useTurnHome(ringAngle);
  // The list keeps its identity between renders, since the arrival's pair and the turn are both
  // made once.
  const moving = useMemo(() => [...arrival.moving, turn], [arrival.moving, turn]);
  // Lengths are in units of a 362 wide layout: at a width of 724 the unit is 2 and the ring's side
  // 520.
  const unit = width / 362;
  // A function and not a value, so that the Sun's position is taken when the ring asks for it and
  // not frozen at render. The angle below is passed likewise; for a term at 15 degrees it ends at
  // -15, once the turn is 0.
  const shown = (): EclipticRing => ({
    ...arrival.sunOf(day),
    term: term.index,
    marksNeighbours: true,
  });
  return (
    <div
      className={styles.hero}
      style={{ '--unit': `${unit}px` } as CSSProperties}
      data-testid="term-detail-hero"
    >
      <RingBackdrop radius={130 * unit} />
      <StillRing
        places={termPlaces}
        Painter={EclipticRingPainter}
        side={260 * unit}
        angle={() => turn.value - term.longitude}
        {...{ shown, moving }}
      />
      <LateFigure>
        <TermMotifFigure termIndex={term.index} side={120 * unit} />
      </LateFigure>
    </div>
  );
}
