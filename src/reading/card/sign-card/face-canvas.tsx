import { useCallback, useLayoutEffect, useRef } from 'react';
import type { Size } from '#ui/layout/device-layout.ts';
import { whenBlank } from '#ui/layout/when-blank.ts';
import { afterNextFrame, drawThisFrame } from '#ui/motion/frame-loop.ts';
import { fontsArrived } from '#ui/text/app-fonts.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cardSize } from '../viewer/full-sign-layout.ts';
import styles from './sign-card.module.css';

/** More than eyes can tell apart would only cost memory. */
const sharpest = 3;

/** How many pixels a canvas needs for one unit of a card of that scale. */
export const canvasDensity = (scale: number): number =>
  Math.min(sharpest, devicePixelRatio * scale);

interface FaceCanvasProps {
  readonly density: number;
  /** Draws in the card's own units. */
  readonly paint: (pen: Pen) => void;
  /** Of the whole card, unless told otherwise. */
  readonly size?: Size;
  /** Hands out the call that draws anew, for what changes on every frame. */
  readonly repaintRef?: { current: () => void };
  /** Nobody sees it on its first frame, which is to come soon. */
  readonly comesUnseen?: boolean;
}

/** One face of a card, or a part of it, as a picture. */
export function FaceCanvas(props: FaceCanvasProps) {
  const { density, paint, size, repaintRef, comesUnseen = false } = props;
  const { width: across, height: down } = size ?? cardSize;
  const ref = useRef<HTMLCanvasElement>(null);
  const latest = useRef(paint);
  latest.current = paint;

  const draw = useCallback(() => {
    const canvas = ref.current;
    if (!canvas) return;
    const [width, height] = [across, down].map((side) => Math.round(side * density)) as [
      number,
      number,
    ];
    if (canvas.width !== width || canvas.height !== height) {
      canvas.width = width;
      canvas.height = height;
    }
    const pen = canvas.getContext('2d')!;
    pen.setTransform(density, 0, 0, density, 0, 0);
    pen.clearRect(0, 0, across, down);
    latest.current(pen);
  }, [density, across, down]);

  const mayWait = useRef(comesUnseen);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another picture is to be drawn
  useLayoutEffect(() => {
    const waits = mayWait.current;
    mayWait.current = false;
    if (waits) return afterNextFrame(draw);
    draw();
  }, [draw, paint]);
  useLayoutEffect(() => {
    const repaint = () => drawThisFrame(draw);
    if (repaintRef) repaintRef.current = repaint;
    const stops = [fontsArrived.listen(repaint), whenBlank(ref.current!, repaint)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [draw, repaintRef]);

  return (
    <canvas
      ref={ref}
      className={styles.canvas}
      style={{ width: across, height: down }}
      aria-hidden
    />
  );
}
