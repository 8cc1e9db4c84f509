/*
 * Probes the outline of the moon's lit part with a real canvas context at four points.
 */
import { expect, it } from 'vitest';
import { moonLitPath } from './moon.ts';

const pen = new OffscreenCanvas(1, 1).getContext('2d')!;

/** The lit parts along the moon's equator, from left to right. */
const litAcross = (phase: number): string => {
  const path = moonLitPath({ x: 0, y: 0, radius: 10, phase });
  // At phase 0.1 the terminator crosses at 10 * cos(36°), about 8.1, so 9 is lit and 4 is not.
  return [-9, -4, 4, 9].map((x) => (pen.isPointInPath(path, x, 0) ? 'o' : '.')).join('');
};

it.each([
  [0, '....'],
  [0.1, '...o'],
  [0.25, '..oo'],
  [0.4, '.ooo'],
  [0.5, 'oooo'],
  [0.6, 'ooo.'],
  [0.75, 'oo..'],
  [0.9, 'o...'],
])('lights the moon at %f of its month', (phase, lit) => {
  expect(litAcross(phase)).toBe(lit);
});
