/*
 * Checks when the cache of fills lets go of an entry, and a few values of the error function.
 */
import { expect, it } from 'vitest';
import { ShaderCache } from './shaders.ts';
import { erf } from './soft-shapes.ts';

it('keeps a fill while frames ask for it, and forgets it after four without', () => {
  let frame = 0;
  const cache = new ShaderCache<string, object>(() => frame);
  const make = () => ({});
  const first = cache.get('glow', make);
  // The cache counts changes of the time, not its size: 1, 4 and 7 are three frames in a row.
  for (frame = 1; frame < 9; frame += 3) expect(cache.get('glow', make)).toBe(first);
  frame = 8;
  // Frames 8 to 11 are four without `glow`, and the fourth removes it.
  for (; frame < 12; frame++) cache.get('other', make);
  expect(cache.get('glow', make)).not.toBe(first);
});

it.each([
  [0, 0],
  [0.5, 0.5205],
  [-1, -0.8427],
  [3, 0.99998],
])('knows the error function of %f', (x, expected) => {
  expect(erf(x)).toBeCloseTo(expected, 4);
});
