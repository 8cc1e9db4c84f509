import { useEffect, useRef } from 'react';
import { sharpPen } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';

interface MovingCanvasProps extends Size {
  /** Draws one step, in logical pixels on an empty canvas. */
  readonly paint: (pen: CanvasRenderingContext2D, step: number) => void;
  readonly stepMs: number;
  readonly isMoving: boolean;
}

/** For what moves in small steps between two minutes; at rest it shows the first. */
export function MovingCanvas({ paint, stepMs, isMoving, width, height }: MovingCanvasProps) {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const pen = sharpPen(ref.current!, { width, height });
    let step = 0;
    const draw = () => {
      pen.clearRect(0, 0, width, height);
      paint(pen, step);
      step += 1;
    };
    draw();
    if (!isMoving) return;
    const timer = setInterval(draw, stepMs);
    return () => clearInterval(timer);
  }, [paint, stepMs, isMoving, width, height]);
  return <canvas ref={ref} style={{ display: 'block', width, height }} aria-hidden />;
}
