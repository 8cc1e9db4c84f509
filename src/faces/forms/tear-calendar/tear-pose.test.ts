/*
 * Checks the pose at the start, at the end of each phase and once the leaf is gone.
 */
import { expect, test } from 'vitest';
import { tearPose } from './tear-pose.ts';

test.each([
  [0, { peel: 0, right: 0, down: 0, degrees: 0 }],
  [180, { peel: 70, right: 0, down: 0, degrees: 0 }],
  [450, { peel: 260, right: 0, down: 0, degrees: -1.2 }],
  [620, { peel: 320, right: -6, down: 10, degrees: -4 }],
  [1000, undefined],
])('the leaf after %i ms', (ms, pose) => {
  expect(tearPose(ms)).toEqual(pose);
});
