/*
 * Checks the loudness meter against a sine of known level and the list of recipes against the
 * files on disk. No recipe is rendered, so a file that is out of date goes unnoticed.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { loudnessOf } from './loudness.ts';
import { sampleRecipes } from './samples.ts';
import { sampleRate, silence } from './signal.ts';

it('measures the tone of the standard at its loudness', () => {
  const tone = silence(1000).map((_, i) => Math.sin((2 * Math.PI * 997 * i) / sampleRate));
  expect(loudnessOf(tone)).toBeCloseTo(-3.01, 1);
});

it('has made every sample that the app may ask for', () => {
  const assets = join(import.meta.dirname, '../../assets');
  const missing = sampleRecipes.filter(({ path }) => !existsSync(join(assets, path)));
  // Comparing paths, not a count, makes a failure name the files that are absent.
  expect(missing.map(({ path }) => path)).toEqual([]);
  expect(sampleRecipes).toHaveLength(109 + 7);
});
