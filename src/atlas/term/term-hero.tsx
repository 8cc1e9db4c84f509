import { type CSSProperties, useEffect, useMemo, useState } from 'react';
import { wrapDegrees } from '#calendar/angles.ts';
import { type SolarTermTime, solarTerms } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { RingBackdrop, TermMotifFigure } from '../figures/figures.tsx';
import { type EclipticRing, EclipticRingPainter } from '../rings/ecliptic-ring-painter.ts';
import { termPlaces } from '../rings/ring-places.ts';
import { StillRing } from '../rings/still-ring.tsx';
import styles from './term-hero.module.css';

const arrival = cubic(0.05, 0.7, 0.1, 1);

/** From 0, before the Sun has come to its place, to 1. */
export function useSunSweep(): AnimatedValue {
  const [sweep] = useState(() => new AnimatedValue());
  useAfterRouteSettled(() => {
    const durationMs = prefersReducedMotion() ? 0 : 400;
    void sweep.animateTo(1, { durationMs, curve: arrival });
  });
  useEffect(() => () => sweep.stop(), [sweep]);
  return sweep;
}

const inPlace = cubic(0.2, 0, 0, 1);

/** How far the ring is from its place, in degrees: the shorter way home from where a dial stood. */
function useTurnHome(ringAngle: number | undefined): AnimatedValue {
  const [turn] = useState(() => {
    const away = ringAngle === undefined ? 0 : ringAngle - 7.5;
    return new AnimatedValue({ value: prefersReducedMotion() ? 0 : wrapDegrees(away + 180) - 180 });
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
  const sweep = useSunSweep();
  const turn = useTurnHome(ringAngle);
  const moving = useMemo(() => [sweep, turn], [sweep, turn]);
  const unit = width / 362;
  const arcStart = solarTerms[(day.currentTerm.index + 23) % 24]!.longitude;
  const shown = (): EclipticRing => ({
    term: term.index,
    sunLongitude: arcStart + wrapDegrees(day.sunLongitude - arcStart) * sweep.value,
    arcStart,
    arcOpacity: 0.22 + 0.4 * (1 - sweep.value),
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
      <TermMotifFigure termIndex={term.index} side={120 * unit} />
    </div>
  );
}
