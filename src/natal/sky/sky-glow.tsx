import { useCallback, useMemo } from 'react';
import { cssColor } from '#ui/color/color.ts';
import { mixOklab, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import { DialCanvas } from '../dial/dial-canvas.tsx';
import type { SceneClock } from '../dial/scene-clock.ts';
import styles from './sky-glow.module.css';

const sideRoom = 36;
/** It begins behind the card of the sky. */
const behind = 130;
const glowHeight = 480;
const fadeHeight = 144;
const middle = 134.4;
const radiusY = 249.6;
const radiusShare = 0.62;

const shownGlow = ({ glow, glowColor }: BirthDialFrame) => [glow, withOpacity(glowColor, 1)];

interface SkyGlowProps {
  readonly clock: SceneClock;
  readonly sharpness: number;
}

/** The light of the hour, spilling out of the sky onto what lies below it. */
export function SkyGlow({ clock, sharpness }: SkyGlowProps) {
  const { sky, plate } = useValue(clock.layout);
  const lit = sky.width + 2 * sideRoom;
  const area = useMemo(() => {
    // Beside a whole plate its edges are seen, so there it fades out in full.
    const more = plate.isWhole ? (radiusShare - 0.5) * lit : 0;
    return {
      left: sky.left - sideRoom - more,
      top: sky.top + sky.height - behind,
      width: lit + 2 * more,
      height: glowHeight,
    };
  }, [sky, plate, lit]);
  const paint = useCallback(
    (pen: Pen, frame: BirthDialFrame) => {
      pen.translate(area.left + area.width / 2, area.top);
      paintSkyGlow(pen, frame, lit);
    },
    [area, lit],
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

function paintSkyGlow(pen: Pen, { glow, glowColor }: BirthDialFrame, width: number): void {
  if (glow <= 0) return;
  const radius = width * radiusShare;
  const light = pen.createRadialGradient(0, 0, 0, 0, 0, radius);
  light.addColorStop(0, cssColor(withOpacity(mixOklab(glowColor, white, 0.15), glow)));
  light.addColorStop(1, cssColor(withOpacity(glowColor, 0)));
  pen.save();
  pen.translate(0, middle);
  pen.scale(1, radiusY / radius);
  pen.fillStyle = light;
  pen.fillRect(-width, -2 * radius, 2 * width, 4 * radius);
  pen.restore();

  const fade = pen.createLinearGradient(0, 0, 0, fadeHeight);
  fade.addColorStop(0, 'transparent');
  fade.addColorStop(1, 'black');
  pen.globalCompositeOperation = 'destination-in';
  pen.fillStyle = fade;
  pen.fillRect(-width, 0, 2 * width, glowHeight);
  pen.globalCompositeOperation = 'source-over';
}
