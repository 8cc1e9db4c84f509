/*
 * Checks the place of a sheet for phones, tablets, short windows and a half-open fold, one table
 * row each. Only the fields named in a row are compared.
 */
import { expect, it } from 'vitest';
import type { DeviceLayout, DisplayFeature } from '../layout/device-layout.ts';
import { sheetPlace } from './sheet-place.ts';

const layoutOf = (
  width: number,
  height: number,
  displayFeatures: readonly DisplayFeature[] = [],
): DeviceLayout => ({
  size: { width, height },
  padding: { left: 0, top: 0, right: 0, bottom: 0 },
  displayFeatures,
  screen: 'unknown',
  duo: { isDuo: false, duoSource: 'none' },
});

const anchor = { x: 0, y: 0 };
/**
 * An upright fold, 20 wide, in the middle of a window of 1000 by 800.
 */
const book: DisplayFeature = {
  bounds: { left: 490, top: 0, right: 510, bottom: 800 },
  kind: 'fold',
  state: 'postureHalfOpened',
};

// The tablet gets 0.88 of 800, which is 704. In the short window 390 less 48 gives 342, just under
// 0.88 of it. The book's right pane is 482 wide, less 32 makes 450, and it is chosen although the
// anchor lies at the left.
it.each([
  ['a phone', layoutOf(390, 844), false, { floating: false, width: 390, maxHeight: 844 * 0.5625 }],
  ['a phone, tall', layoutOf(390, 844), true, { floating: false, width: 390, maxHeight: 844 }],
  ['a phone on its side', layoutOf(667, 400), true, { width: 640, maxHeight: 400 * 0.88 }],
  ['a tablet', layoutOf(1000, 800), true, { floating: true, width: 560, maxHeight: 704 }],
  ['a short window', layoutOf(844, 390), true, { floating: true, maxHeight: 342 }],
  ['a book', layoutOf(1000, 800, [book]), true, { width: 450, area: { left: 518, right: 1000 } }],
])('%s', (_, layout, tall, expected) => {
  expect(sheetPlace({ layout, surface: 'paper', tall, anchor })).toMatchObject(expected);
});
