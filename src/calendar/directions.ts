/*
 * Names the direction of an azimuth in degrees, counted clockwise from north, either on the ring
 * of 24 or among the eight trigrams.
 */
import { floorMod } from '#base/numbers.ts';
import { signedAngleDiff } from './angles.ts';

/** One of the 24 directions of the compass ring, 15 degrees each. */
export interface MountainDirection {
  readonly name: string;
}

const mountains: readonly MountainDirection[] = Array.from(
  '壬子癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥',
  (name) => ({ name }),
);

export function mountainDirectionOf(azimuth: number): MountainDirection {
  // 壬 comes first and is centred on 345, so its sector starts at 337.5. Azimuth 0 gives 22.5 after
  // wrapping, then 1.5, then index 1, which is 子. The last remainder keeps the index in the table
  // should the quotient come to 24.
  return mountains[Math.floor(floorMod(azimuth + 7.5 - 345, 360) / 15) % 24]!;
}

export interface TrigramDirection {
  readonly trigram: string;
  readonly direction: string;
  readonly azimuth: number;
}

export const trigramDirections: readonly TrigramDirection[] = [
  { trigram: '坎', direction: '北', azimuth: 0 },
  { trigram: '艮', direction: '东北', azimuth: 45 },
  { trigram: '震', direction: '东', azimuth: 90 },
  { trigram: '巽', direction: '东南', azimuth: 135 },
  { trigram: '离', direction: '南', azimuth: 180 },
  { trigram: '坤', direction: '西南', azimuth: 225 },
  { trigram: '兑', direction: '西', azimuth: 270 },
  { trigram: '乾', direction: '西北', azimuth: 315 },
];

/** Halfway between two directions, the earlier row of the table has it. */
export function nearestTrigramDirection(azimuth: number): TrigramDirection {
  const distance = (row: TrigramDirection) => Math.abs(signedAngleDiff(azimuth, row.azimuth));
  // The strict comparison keeps the earlier row on a tie: 22.5 is as far from 0 as from 45 and
  // stays with 坎.
  return trigramDirections.reduce((near, row) => (distance(row) < distance(near) ? row : near));
}
