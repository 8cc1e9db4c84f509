/*
 * Checks how single scroll steps add up to an intent for the dock. The helper feeds each step's
 * distance into the next call, as a scrolling page would, and the table lists start, steps and the
 * intent expected last.
 */
import { expect, test } from 'vitest';
import { type DockScrollIntent, dockScrollAfter } from './dock-scroll.ts';

const end = 1000;

/** The last thing that a row of steps asks of the dock. */
function intentAfter(start: number, steps: readonly number[]): DockScrollIntent | undefined {
  let intent: DockScrollIntent | undefined;
  let distance = 0;
  let top = start;
  for (const step of steps) {
    const after = dockScrollAfter(distance, { top, end }, { top: top + step, end });
    top += step;
    distance = after.distance;
    // A step that asks for nothing leaves the earlier intent standing: after 25 and -12 it is
    // still 'shrink'.
    intent = after.intent ?? intent;
  }
  return intent;
}

// The limits themselves don't count: 24 asks for nothing, 25 shrinks, and only -13 expands.
test.each([
  ['a short way on', 100, [24], undefined],
  ['a little further', 100, [25], 'shrink'],
  ['in small steps', 100, [10, 10, 10], 'shrink'],
  ['with a turn between', 100, [20, -5, 20], undefined],
  ['a short way back', 100, [25, -12], 'shrink'],
  ['a little further back', 100, [25, -13], 'expand'],
  ['up to the top in small steps', 30, [25, -11, 5, -11, 5, -11, 5, -37], 'expand'],
  ['a bounce past the end', 970, [50, -20], undefined],
  ['a bounce past the top', 10, [-20, 15], 'expand'],
] as const)('%s', (_, start, steps, intent) => {
  expect(intentAfter(start, steps)).toBe(intent);
});

test('a page that fits on the screen has the whole dock', () => {
  expect(dockScrollAfter(0, { top: 0, end: 0 }, { top: 0, end: 0 }).intent).toBe('expand');
});
