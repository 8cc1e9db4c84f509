/*
 * Checks how wide a scene becomes and whether the page scrolls, for four windows and lengths of
 * words.
 */
import { expect, test } from 'vitest';
import type { WindowData } from '#ui/layout/window-data.tsx';
import { roomOn } from './scene-size.ts';

/** The bar with the buttons takes the rest of the window. */
const barHeight = 56;

// Second row: 568 less the bar and gaps of 60 is 452, the words leave 252, and 252 × 402 / 444
// gives 228.
test.each([
  ['a phone gives the scene its whole width', 390, 844, 130, { width: 390, scrolls: false }],
  ['longer words have the scene shrink', 320, 568, 200, { width: 228, scrolls: false }],
  ['still longer ones have the page scroll', 320, 568, 400, { width: 150, scrolls: true }],
  ['in a low window they stand beside it', 844, 390, 200, { width: 281, scrolls: false }],
])('%s', (_, width, height, wordsHeight, expected) => {
  const window = { size: { width, height } } as WindowData;
  const room = roomOn({ width, height: height - barHeight }, wordsHeight, window);
  expect({ width: Math.round(room.scene.width), scrolls: room.scrolls }).toEqual(expected);
});
