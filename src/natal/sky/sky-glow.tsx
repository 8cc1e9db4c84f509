/*
 * Places a canvas where the glow of the sky falls and paints it from the clock's frames. The
 * layout gives the sky's place, from which the area and the paint function follow; both stay the
 * same objects until the layout changes. The glow has this canvas to itself because its fade also
 * wipes out whatever else is painted there.
 */
import { useCallback, useMemo } from 'react';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import { DialCanvas } from '../dial/dial-canvas.tsx';
import type { SceneClock } from '../dial/scene-clock.ts';
import { glowArea, paintSkyGlow } from './paint-sky-glow.ts';
import styles from './sky-glow.module.css';

/**
 * The two values of a frame that the painting reads.
 */
const shownGlow = ({ glow, glowColor }: BirthDialFrame) => [glow, withOpacity(glowColor, 1)];

interface SkyGlowProps {
  readonly clock: SceneClock;
  readonly sharpness: number;
}

/** The light of the hour, spilling out of the sky onto what lies below it. */
export function SkyGlow({ clock, sharpness }: SkyGlowProps) {
  const { sky, plate } = useValue(clock.layout);
  const area = useMemo(() => glowArea(sky, plate), [sky, plate]);
  const paint = useCallback(
    (pen: Pen, frame: BirthDialFrame) => paintSkyGlow(pen, frame, sky),
    [sky],
  );
  const { left, top } = area;
  return (
    <DialCanvas
      clock={clock}
      area={area}
      sharpness={sharpness}
      paint={paint}
      shows={shownGlow}
      className={styles.glow}
      style={{ left, top }}
    />
  );
}
