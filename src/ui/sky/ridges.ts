import { RecentMap } from '#base/recent-map.ts';
import { seededRandom } from '../texture/seeded-random.ts';

const almostFullTurn = 6.28;

/** A line that waves around one half, the same on every device. */
function ridgeNoise(seed: number, terms: number): (x: number) => number {
  const random = seededRandom(seed);
  const waves = Array.from({ length: terms }, (_, term) => ({
    phase: random() * almostFullTurn,
    frequency: 1 + 1.7 * term + random(),
  }));
  return (x) => {
    const sum = waves.reduce(
      (total, { phase, frequency }, term) =>
        total + Math.sin(almostFullTurn * x * frequency + phase) / (term + 1),
      0,
    );
    return (sum / 1.6 + 1) / 2;
  };
}

export const farRidgeNoise = ridgeNoise(11, 5);
export const nearRidgeNoise = ridgeNoise(29, 4);

export interface RidgePaths {
  readonly far: Path2D;
  readonly near: Path2D;
}

const stepPixels = 3;

/** A row of hills on a base line, each so high at its share of the width. */
export function ridgePath(
  width: number,
  base: number,
  heightAt: (share: number) => number,
): Path2D {
  const path = new Path2D();
  path.moveTo(0, base);
  for (let x = 0; x < width; x += stepPixels) path.lineTo(x, base - heightAt(x / width));
  path.lineTo(width, base - heightAt(1));
  path.lineTo(width, base);
  path.closePath();
  return path;
}

const ridges = new RecentMap<string, RidgePaths>(9);

/** Two rows of hills along a horizon at the given height. */
export const ridgePaths = (width: number, horizon: number): RidgePaths =>
  ridges.get(`${width}|${horizon}`, () => ({
    far: ridgePath(
      width,
      horizon,
      (x) => 4 + 20 * farRidgeNoise(0.9 * x + 0.13) * (0.55 * Math.sin(3.1 * x + 0.4) ** 2 + 0.45),
    ),
    near: ridgePath(
      width,
      horizon + 1,
      (x) => 2 + 9 * nearRidgeNoise(0.7 * x + 0.5) * (0.7 * Math.cos(2.2 * x - 0.3) ** 2 + 0.3),
    ),
  }));
