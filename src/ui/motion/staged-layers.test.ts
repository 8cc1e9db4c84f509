/*
 * Compares the eased opacity and the linear share of room at four points of progress.
 */
import { expect, it } from 'vitest';
import { stagedLayerOpacity, stagedLayerOpacityLinear } from './staged-layers.ts';

// At 0.25 a piece of stage 1 already has a quarter of its room but no opacity yet, since its fade
// only starts there.
it.each([
  ['there from the start, goes with stage 1', 0, 1, [1, 1, 1, 0], [1, 1, 1, 0]],
  ['comes with stage 1', 1, 2, [0, 0, 1, 1], [0, 0.25, 1, 1]],
  ['comes with stage 1 and goes with it', 1, 1, [0, 0, 1, 0], [0, 0.25, 1, 0]],
  ['comes with stage 2', 2, 3, [0, 0, 0, 1], [0, 0, 0, 1]],
  ['never comes or goes', 0, 2, [1, 1, 1, 1], [1, 1, 1, 1]],
])('%s', (_, enter, leave, eased, linear) => {
  const progress = [0, 0.25, 1, 2];
  expect(progress.map((at) => stagedLayerOpacity(enter, leave, at))).toEqual(eased);
  expect(progress.map((at) => stagedLayerOpacityLinear(enter, leave, at))).toEqual(linear);
});
