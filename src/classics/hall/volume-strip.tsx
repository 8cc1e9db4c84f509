/*
 * Lays the volumes side by side and moves them with the slide's page value, writing styles
 * straight to the elements so that a moving frame needs no render. All but the chosen slide are
 * inert, even while they pass through sight. To keep opening quick, the ring in view is built
 * first and the others follow in idle moments.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { pageAtRest } from '#platform/page-rest.ts';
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
  /**
   * Called for built volumes only; the others keep an empty slide, so that each child's index
   * still matches its volume.
   */
  readonly children: (volume: AtlasVolume) => ReactNode;
}

/** The three rings, one beside the other. */
export function VolumeStrip({ slide, volume, side, children }: VolumeStripProps) {
  const { page, strip } = slide;
  const way = useIsRightToLeft() ? -1 : 1;
  const built = useBuiltVolumes(volume);

  // A layout effect places the slides before the first paint; otherwise they would be seen for a
  // moment without their offsets.
  useLayoutEffect(() => {
    const place = () => {
      for (const [index, { style }] of ([...strip.current!.children] as HTMLElement[]).entries()) {
        // With the page at 0.75 the first three offsets are -0.75, 0.25 and 1.25: two slides share
        // the view and the third is hidden. At rest on a whole number a single slide is drawn.
        // From right to left `way` flips the signs.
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
          {built.includes(name) && children(name)}
        </div>
      ))}
    </div>
  );
}

const arrivalMs = 900;
const pauseMs = 200;

/** The rings out of sight are built one by one, when the page has come in and nobody moves it. */
function useBuiltVolumes(volume: AtlasVolume): readonly AtlasVolume[] {
  const { active } = useMotionSettings();
  const areSignsComputed = useKeptSignsComputed();
  const [built, setBuilt] = useState([volume]);
  // Set during render, so React renders again before it goes on to the children: a volume chosen
  // early is built at once, without waiting for its turn.
  if (!built.includes(volume)) setBuilt([...built, volume]);
  const next = atlasVolumes.find((name) => !built.includes(name));
  // Set when the first timer fires. Until then every new attempt waits the full 900 ms; afterwards
  // 200 ms are enough.
  const hasArrived = useRef(false);
  useEffect(() => {
    if (!active || !areSignsComputed || !next) return;
    // Clearing the timer no longer helps once the wait for rest has begun. The flag then keeps an
    // outdated run from adding a ring that has meanwhile been built.
    let isCalledOff = false;
    const timer = setTimeout(
      async () => {
        hasArrived.current = true;
        await pageAtRest();
        if (!isCalledOff) setBuilt((built) => [...built, next]);
      },
      hasArrived.current ? pauseMs : arrivalMs,
    );
    return () => {
      isCalledOff = true;
      clearTimeout(timer);
    };
  }, [active, areSignsComputed, next]);
  return built;
}
