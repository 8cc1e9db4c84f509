/*
 * Runs `whenBlank` against a bare event target in both kinds of browser, and checks that drawing
 * ends after `stop`.
 */
import { expect, test, vi } from 'vitest';
import { browserLifecycle } from '#platform/lifecycle.ts';
import { whenBlank } from './when-blank.ts';

/**
 * `draws` holds the total calls after a loss, then after a return. The key alone decides the kind,
 * even with null as its value.
 */
const browsers = [
  { name: 'that tells of a lost picture', canvas: { oncontextrestored: null }, draws: [1, 1] },
  { name: 'that keeps silent about it', canvas: {}, draws: [0, 1] },
];

test.each(browsers)('a canvas is drawn again in a browser $name', ({ canvas, draws }) => {
  const element = Object.assign(new EventTarget(), canvas) as HTMLCanvasElement;
  const draw = vi.fn();
  const stop = whenBlank(element, draw);
  const { state } = browserLifecycle;
  const lose = () => {
    if ('oncontextrestored' in canvas) element.dispatchEvent(new Event('contextrestored'));
  };
  // Only the change to `resumed` draws, so one round adds one call at most.
  const leaveAndReturn = () => {
    state.value = 'paused';
    state.value = 'resumed';
  };
  lose();
  expect(draw).toHaveBeenCalledTimes(draws[0]!);
  leaveAndReturn();
  expect(draw).toHaveBeenCalledTimes(draws[1]!);

  stop();
  lose();
  leaveAndReturn();
  expect(draw).toHaveBeenCalledTimes(draws[1]!);
});
