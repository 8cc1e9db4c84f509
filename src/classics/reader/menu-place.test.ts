/*
 * Checks where a passage and its menu go in one and the same room.
 */
import { expect, test } from 'vitest';
import { arrangeMenu } from './menu-place.ts';

/**
 * A passage at 730 leaves 800 − 94 − 16 − 730 = −40 above a menu, which therefore goes on top.
 */
const room = { highest: 8, lowest: 800, menuHeight: 94 };

test.each([
  ['in the middle', 300, 90, { top: 300, isAbove: false }],
  ['near the lower edge', 730, 46, { top: 730, isAbove: true, longest: 70 }],
  ['with only its first line in sight', 780, 300, { top: 680, isAbove: true, longest: 120 }],
  ['taller than the page', -400, 1500, { top: 8, isAbove: false, longest: 682 }],
])('a passage %s is lifted where it stands', (_, top, height, placed) => {
  expect(arrangeMenu(top, height, room)).toMatchObject(placed);
});
