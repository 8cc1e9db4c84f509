import { RecentMap } from '#base/recent-map.ts';
import { farRidgeNoise, nearRidgeNoise, type RidgePaths, ridgePath } from '#ui/sky/ridges.ts';

const hills = new RecentMap<string, RidgePaths>(4);

/** The hills behind which the sun of a birth rises and sets; higher than those of other skies. */
export const hillSilhouettes = (width: number, horizon: number): RidgePaths =>
  hills.get(`${width}|${horizon}`, () => ({
    far: ridgePath(
      width,
      horizon,
      (x) => 6 + 24 * farRidgeNoise(0.9 * x + 0.13) * (0.5 * Math.sin(3.1 * x + 0.4) ** 2 + 0.5),
    ),
    near: ridgePath(
      width,
      horizon + 1,
      (x) => 2 + 11 * nearRidgeNoise(0.7 * x + 0.5) * (0.65 * Math.cos(2.2 * x - 0.3) ** 2 + 0.35),
    ),
  }));
