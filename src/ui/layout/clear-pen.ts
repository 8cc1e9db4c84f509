import type { Size } from './device-layout.ts';

/** Empties a canvas for the next picture of a movement; it is only made anew when its size changes. */
export function clearPen(
  canvas: HTMLCanvasElement,
  { width, height }: Size,
  pixelRatio: number,
): CanvasRenderingContext2D {
  const pixels = { width: Math.round(width * pixelRatio), height: Math.round(height * pixelRatio) };
  if (canvas.width !== pixels.width || canvas.height !== pixels.height) {
    Object.assign(canvas, pixels);
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
  }
  const pen = canvas.getContext('2d')!;
  pen.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
  pen.clearRect(0, 0, width, height);
  return pen;
}
