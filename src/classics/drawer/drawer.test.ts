/*
 * Checks the pure placing rules of the drawer, without a browser: where it rests, how far it
 * counts as open, and where it goes when let go.
 */
import { expect, test } from 'vitest';
import { drawerExpansion, drawerPeekOffset, drawerRestAfter } from './drawer-place.ts';

test('the drawer rests in the lower half, higher for tall columns, and nowhere in a low window', () => {
  // For 700 the rest is 800 - 700 = 100; for 900 that would be negative, so the floor of 0.12 *
  // 800 = 96 holds. 390 is under the limit of 480.
  const places: [height: number, preferred: number | undefined, offset: number][] = [
    [800, undefined, 360],
    [800, 300, 360],
    [800, 700, 100],
    [800, 900, 96],
    [390, undefined, 0],
  ];
  for (const [height, preferred, offset] of places)
    expect(drawerPeekOffset(height, preferred)).toBeCloseTo(offset);
  expect([540, 360, 90, 0].map((offset) => drawerExpansion(offset, 360))).toEqual([0, 0, 0.75, 1]);
  // A rest at 0 counts as open, without dividing by zero.
  expect(drawerExpansion(0, 0)).toBe(1);
});

// Each row gives offset, velocity, whether it was open, and the result. With a rest at 360 the
// limits are 450 for closing, 216 for opening, and 144 for leaving the top, so the rows lie close
// to either side.
test.each([
  ['dragged a little below its rest', 440, 0, false, 360],
  ['dragged far below', 460, 0, false, 'closed'],
  ['flung down from its rest', 370, 700, false, 'closed'],
  ['pulled up half way', 210, 0, false, 0],
  ['pulled up less', 220, 0, false, 360],
  ['flung up', 350, -400, false, 0],
  ['pulled down a little from the top', 140, 0, true, 0],
  ['pulled down more', 150, -400, true, 360],
  ['flung down from the top', 30, 1300, true, 360],
  ['flung down once it is under way', 41, 1300, true, 'closed'],
  ['moved gently', 41, 1000, true, 360],
] as const)('%s', (_, offset, velocity, wasOpen, rest) => {
  expect(drawerRestAfter({ offset, peek: 360, velocity, wasOpen })).toBe(rest);
});
