/**
 * How far each ring of the plate is turned, in radians, clockwise: solar terms, mountains, sixty
 * names, branches, trigrams and line positions, from the rim inwards.
 */
export type DialRingRadians = readonly [
  terms: number,
  mountains: number,
  cycle: number,
  branches: number,
  trigrams: number,
  lines: number,
];

/** Every ring goes at a pace of its own; the trigrams go with the finger. */
export const ringRadiansAt = (turn: number): DialRingRadians => [
  0.22 * turn,
  0.41 * turn,
  0.62 * turn,
  0.78 * turn,
  turn,
  1.28 * turn,
];

export const ringsAtRest: DialRingRadians = ringRadiansAt(0);

/** After so many turns all rings stand as before. */
const turnsOfCycle = 100;

/** A turn by which the rings may stand in any way that they can. */
export const anyTurn = (chance: () => number): number => chance() * turnsOfCycle * 2 * Math.PI;
