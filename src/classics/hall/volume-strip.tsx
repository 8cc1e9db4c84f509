import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import { useKeptSignsComputed } from '#services/kept-signs.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import styles from './hall.module.css';
import type { VolumeSlide } from './volume-slide.ts';

interface VolumeStripProps {
  readonly slide: VolumeSlide;
  readonly volume: AtlasVolume;
  readonly side: number;
  readonly children: (volume: AtlasVolume) => ReactNode;
}

/** The three rings, one beside the other. */
export function VolumeStrip({ slide, volume, side, children }: VolumeStripProps) {
  const { page, strip } = slide;
  const way = useIsRightToLeft() ? -1 : 1;
  const isComplete = useIsComplete();

  useLayoutEffect(() => {
    const place = () => {
      for (const [index, { style }] of ([...strip.current!.children] as HTMLElement[]).entries()) {
        const offset = index - page.value;
        style.translate = `${offset * way * 100}% 0`;
        style.contentVisibility = Math.abs(offset) < 1 ? '' : 'hidden';
      }
    };
    place();
    return page.listen(place);
  }, [page, strip, way]);

  return (
    <div ref={strip} className={styles.strip} style={{ blockSize: side }}>
      {atlasVolumes.map((name) => (
        <div key={name} className={styles.slide} inert={name !== volume}>
          {(name === volume || isComplete) && children(name)}
        </div>
      ))}
    </div>
  );
}

const arrivalMs = 900;

/** The rings out of sight are built when the page has come in, and what they show is at hand. */
function useIsComplete(): boolean {
  const { active } = useMotionSettings();
  const areSignsComputed = useKeptSignsComputed();
  const [isComplete, setComplete] = useState(false);
  useEffect(() => {
    if (!active || !areSignsComputed || isComplete) return;
    const timer = setTimeout(() => setComplete(true), arrivalMs);
    return () => clearTimeout(timer);
  }, [active, areSignsComputed, isComplete]);
  return isComplete;
}
