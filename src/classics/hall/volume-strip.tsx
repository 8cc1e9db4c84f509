import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { pageDrag } from '#reading/card/viewer/page-drag.ts';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import { horizontalDragRecognizer } from '#ui/gestures/drag-recognizers.ts';
import { type Point, trackDrag } from '#ui/gestures/track-drag.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeInOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './hall.module.css';

interface VolumeStripProps {
  readonly volume: AtlasVolume;
  readonly side: number;
  readonly onVolume: (volume: AtlasVolume) => void;
  readonly children: (volume: AtlasVolume) => ReactNode;
}

const hubRadius = 57.5;
const slideMs = 240;

/** Fingers on the band turn the ring; in its middle and beside it they leaf through the volumes. */
function isOutsideAtlasRing({ x, y }: Point, strip: HTMLElement, side: number): boolean {
  const { left, top, width, height } = strip.getBoundingClientRect();
  const distance = Math.hypot(x - left - width / 2, y - top - height / 2);
  return distance < hubRadius || distance > side / 2;
}

const slideTo = (page: AnimatedValue, index: number): Promise<boolean> =>
  page.animateTo(index, { durationMs: prefersReducedMotion() ? 0 : slideMs, curve: easeInOut });

/** The three rings, one beside the other. */
export function VolumeStrip({ volume, side, onVolume, children }: VolumeStripProps) {
  const strip = useRef<HTMLDivElement>(null);
  const current = atlasVolumes.indexOf(volume);
  const [page] = useState(() => new AnimatedValue({ value: current }));
  const way = useIsRightToLeft() ? -1 : 1;
  const isComplete = useIsComplete();
  const latest = useRef({ current, side, way, onVolume });
  latest.current = { current, side, way, onVolume } as const;

  useEffect(() => {
    if (page.value !== current) void slideTo(page, current);
  }, [page, current]);

  useLayoutEffect(() => {
    const place = () => {
      const { way } = latest.current;
      for (const [index, slide] of [...strip.current!.children].entries()) {
        const offset = index - page.value;
        const { style } = slide as HTMLElement;
        style.translate = `${offset * way * 100}% 0`;
        style.visibility = Math.abs(offset) < 1 ? '' : 'hidden';
      }
    };
    place();
    return page.listen(place);
  });

  useEffect(() => {
    const element = strip.current!;
    const drag = pageDrag(() => ({
      page,
      current: latest.current.current,
      count: atlasVolumes.length,
      way: latest.current.way as 1 | -1,
      pagePixels: element.clientWidth,
      onPage(index) {
        const wanted = Math.max(0, Math.min(atlasVolumes.length - 1, index));
        if (wanted === latest.current.current) void slideTo(page, wanted);
        else latest.current.onVolume(atlasVolumes[wanted]!);
      },
    }));
    const isSideways = horizontalDragRecognizer((start) =>
      isOutsideAtlasRing(start, element, latest.current.side),
    );
    return trackDrag(element, {
      accept: isSideways,
      onStart: () => drag.start(),
      onMove: ({ x }) => !prefersReducedMotion() && drag.move(x),
      onEnd: ({ velocity, dragged }) => dragged && drag.end(velocity.x),
    });
  }, [page]);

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

/** The rings out of sight are built when the page has come in. */
function useIsComplete(): boolean {
  const { active } = useMotionSettings();
  const [isComplete, setComplete] = useState(false);
  useEffect(() => {
    if (!active || isComplete) return;
    const timer = setTimeout(() => setComplete(true), arrivalMs);
    return () => clearTimeout(timer);
  }, [active, isComplete]);
  return isComplete;
}
