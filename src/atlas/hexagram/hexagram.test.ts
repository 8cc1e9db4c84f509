/*
 * Pins down three pieces of logic behind the page without rendering it: the choice of practices,
 * the relations between hexagrams, and the pose of the parting picture.
 */
import { expect, it } from 'vitest';
import { hexagramByNumber } from '#signs/tables/hexagrams.ts';
import { pickHexagramPractices } from './practices.ts';
import { hexagramRelationsOf } from './relations.ts';
import { closeLengthMs, openMsForSplit, type SplitMoment, splitPose } from './split-pose.ts';

// The ids are compared in order, so a new ranking fails here even when the same two are chosen.
it.each([
  [1, ['s3', 'v3']],
  [2, ['x2', 'd7']],
  [3, ['d1', 's5']],
  [64, ['r3', 'r1']],
])('proposes the same two things for hexagram %d on every day', (number, ids) => {
  const practices = pickHexagramPractices(hexagramByNumber(number));
  expect(practices.map(({ id }) => id)).toEqual(ids);
});

it('knows the relatives of 屯 and what becomes of 乾 by one line', () => {
  const { reversed, opposite, nuclear } = hexagramRelationsOf(3);
  expect([reversed, opposite, nuclear].map(({ name }) => name)).toEqual(['蒙', '鼎', '剥']);
  // The changes run from the bottom line to the top: turning the first line of 乾 gives 44, turning
  // the sixth gives 43.
  const changes = hexagramRelationsOf(1).oneLineChanges.map(({ number }) => number);
  expect(changes).toEqual([44, 13, 10, 9, 14, 43]);
});

it('opens again from where the closing was stopped', () => {
  const closing: SplitMoment = { phase: 'closing', openMs: 740, closeMs: 0.4 * closeLengthMs };
  const { split } = splitPose(closing);
  expect(split).toBeGreaterThan(0.1);
  expect(split).toBeLessThan(0.9);
  // openMsForSplit has to undo the opening curve: the time it returns must lead back to the same
  // split, or the picture would jump when a tap interrupts the closing.
  const opening: SplitMoment = { phase: 'opening', openMs: openMsForSplit(split), closeMs: 0 };
  expect(splitPose(opening).split).toBeCloseTo(split, 3);
});
