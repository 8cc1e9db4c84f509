/*
 * Builds a fixed list of 150 background stars when the module loads: four written out, the rest
 * drawn from a seeded generator.
 */
import { lerp } from '#base/numbers.ts';
import { seededRandom } from '#ui/texture/seeded-random.ts';

export interface BackgroundStar {
  /** In degrees, as right ascension and declination. */
  readonly angle: number;
  readonly height: number;
  readonly radius: number;
  readonly opacity: number;
  readonly phase: number;
}

/**
 * All drawn stars share this one sequence, so the order of calls matters: a new or moved `between`
 * call changes the stars after it.
 */
const random = seededRandom(28);
const between = (low: number, high: number): number => lerp(low, high, random());

const firstStars: readonly BackgroundStar[] = [
  { angle: 329.16, height: -25.33, radius: 1.37, opacity: 0.75, phase: 0.25 },
  { angle: 219.61, height: 2.11, radius: 1.29, opacity: 0.52, phase: 4.1 },
  { angle: 352.91, height: 11.02, radius: 1.61, opacity: 0.85, phase: 5.22 },
  { angle: 284.3, height: -0.2, radius: 1.89, opacity: 0.33, phase: 1.47 },
];

/**
 * Each star takes five draws, in the order of its properties.
 */
const moreStars = Array.from({ length: 146 }, () => ({
  angle: between(0.51, 359.96),
  height: between(-41.03, 41.59),
  radius: between(0.7, 2.09),
  opacity: between(0.3, 0.85),
  phase: between(0.03, 6.17),
}));

/** Nobody's constellations: they only fill the sky. */
export const backgroundStars = [...firstStars, ...moreStars];
