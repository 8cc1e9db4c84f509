import { floorMod, roundHalfAwayFromZero } from '#base/numbers.ts';
import { degreesPerRadian } from '#calendar/angles.ts';
import { nearestTrigramDirection } from '#calendar/directions.ts';
import { trigramByName } from '#signs/tables/trigrams.ts';
import { plateTrigramOrder } from '../../painters/plate-rings.ts';
import { type DialRingRadians, ringsAtRest } from '../../painters/ring-radians.ts';
import type { DialValues } from './cast-dial.ts';

/** Which sector of each of the three rings that cast lies under the pointer. */
export interface RingReading {
  readonly trigramIndex: number;
  readonly mountainIndex: number;
  readonly lineIndex: number;
}

/** A ring that turns clockwise brings the sectors before the first one to the top. */
function sectorAtTop(radians: number, sectors: number): number {
  const degrees = floorMod(radians * degreesPerRadian, 360);
  return floorMod(roundHalfAwayFromZero(degrees / (-360 / sectors)), sectors);
}

export const readRings = ([, mountains, , , trigrams, lines]: DialRingRadians): RingReading => ({
  trigramIndex: sectorAtTop(trigrams, 8),
  mountainIndex: sectorAtTop(mountains, 24),
  lineIndex: sectorAtTop(lines, 6),
});

/** The mountains ring begins in the north; its direction names the lower trigram. */
export function dialInputsFromReading(reading: RingReading): DialValues {
  const direction = nearestTrigramDirection(15 * reading.mountainIndex);
  return {
    upper: plateTrigramOrder[reading.trigramIndex]!.number,
    lower: trigramByName(direction.trigram).number,
    moving: 6 - reading.lineIndex,
  };
}

/** What the plate casts where no ring was ever turned. */
export const valuesAtRest: DialValues = dialInputsFromReading(readRings(ringsAtRest));

/** The branch under the pointer, 子 = 0. */
export const dialSlotIndex = ([, , , branches]: DialRingRadians): number =>
  sectorAtTop(branches, 12);
