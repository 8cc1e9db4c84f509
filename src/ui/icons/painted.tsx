import { useLayoutEffect, useRef } from 'react';
import type { Size } from '../layout/device-layout.ts';
import { whenBlank } from '../layout/when-blank.ts';
import { fontsArrived } from '../text/app-fonts.ts';

interface PaintedProps extends Size {
  /** Draws in logical pixels. Another function draws anew. */
  readonly paint: (pen: CanvasRenderingContext2D, size: Size) => void;
  readonly className?: string;
  /** Left out for what only adorns. */
  readonly label?: string;
  readonly testId?: string;
}

/** Empties a canvas for a drawing in logical pixels. */
export function sharpPen(canvas: HTMLCanvasElement, { width, height }: Size) {
  const density = devicePixelRatio;
  canvas.width = Math.round(width * density);
  canvas.height = Math.round(height * density);
  const pen = canvas.getContext('2d')!;
  pen.scale(density, density);
  return pen;
}

/** A painter's picture that stands still, as sharp as the screen allows. */
export function Painted({ paint, width, height, className, label, testId }: PaintedProps) {
  const ref = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    const draw = () => {
      const size = { width, height };
      paint(sharpPen(ref.current!, size), size);
    };
    draw();
    const stops = [fontsArrived.listen(draw), whenBlank(ref.current!, draw)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [paint, width, height]);
  return (
    <canvas
      ref={ref}
      className={className}
      style={{ display: 'block', width, height }}
      role={label ? 'img' : undefined}
      aria-label={label}
      aria-hidden={label ? undefined : true}
      data-testid={testId}
    />
  );
}
