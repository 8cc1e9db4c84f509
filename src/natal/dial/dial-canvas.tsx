import { type CSSProperties, useEffect, useRef } from 'react';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import { glyphCacheGeneration } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paperGrainRevision } from '#ui/texture/paper-grain.ts';
import type { BirthDialFrame } from './birth-dial-frame.ts';
import { inTurn } from './in-turn.ts';
import type { SceneClock } from './scene-clock.ts';

interface DialCanvasProps {
  readonly clock: SceneClock;
  /** The part of the dial that it shows, in the dial's own units. */
  readonly area: {
    readonly left: number;
    readonly top: number;
    readonly width: number;
    readonly height: number;
  };
  /** Pixels of the screen to one unit. */
  readonly sharpness: number;
  readonly paint: (pen: Pen, frame: BirthDialFrame) => void;
  /** What the first painting takes long for, in small steps. */
  readonly getReady?: () => Iterable<void>;
  /** All of a frame that the picture shows, when that often stays as it is. */
  readonly shows?: (frame: BirthDialFrame) => readonly unknown[];
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly testId?: string;
}

const jumpMs = 150;
const arrivalMs = 200;

/** What has jumped fades out over what is there now. */
function fadeOutCopy(canvas: HTMLCanvasElement): void {
  const copy = canvas.cloneNode() as HTMLCanvasElement;
  copy.removeAttribute('data-testid');
  copy.getContext('2d')!.drawImage(canvas, 0, 0);
  canvas.after(copy);
  const fading = copy.animate({ opacity: [1, 0] }, { duration: jumpMs });
  fading.onfinish = () => copy.remove();
}

/** A picture of the birth dial, painted anew on the frames of its scene. */
export function DialCanvas(props: DialCanvasProps) {
  const { clock, area, sharpness, paint, getReady, shows, className, style, testId } = props;
  const ref = useRef<HTMLCanvasElement>(null);
  const isThere = useRef(false);
  const { left, top, width, height } = area;
  useEffect(() => {
    const begin = () => {
      const canvas = ref.current!;
      canvas.width = Math.round(width * sharpness);
      canvas.height = Math.round(height * sharpness);
      const pen = canvas.getContext('2d')!;
      const draw = () => {
        pen.setTransform(1, 0, 0, 1, 0, 0);
        pen.clearRect(0, 0, canvas.width, canvas.height);
        pen.setTransform(sharpness, 0, 0, sharpness, -left * sharpness, -top * sharpness);
        paint(pen, clock.dial.frame!);
      };
      draw();
      let shown = shows?.(clock.dial.frame!);
      const drawNews = () => {
        const next = shows?.(clock.dial.frame!);
        if (next?.every((part, place) => part === shown?.[place])) return;
        shown = next;
        draw();
      };
      const stops = [
        clock.jumps.listen(() => fadeOutCopy(canvas)),
        clock.frames.listen(drawNews),
        glyphCacheGeneration.listen(draw),
        paperGrainRevision.listen(draw),
        whenBlank(canvas, draw),
      ];
      return () => {
        for (const stop of stops) stop();
      };
    };
    if (isThere.current) return begin();
    let stop = inTurn(function* () {
      yield* getReady?.() ?? [];
      stop = begin();
      isThere.current = true;
      ref.current!.animate({ opacity: [0, 1] }, motionDuration(arrivalMs));
    });
    return () => stop();
  }, [clock, left, top, width, height, sharpness, paint, getReady, shows]);
  return (
    <canvas
      ref={ref}
      className={className}
      style={{ width, height, ...style }}
      aria-hidden
      data-testid={testId}
    />
  );
}
