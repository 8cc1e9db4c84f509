/*
 * Checks the layout rules by numbers, mostly close to where a result changes: window classes,
 * rails, folds, columns and text steps. `layoutOf` and `fold` make plain inputs, so that a case
 * names only what matters to it. Nothing is rendered.
 */
import { describe, expect, it } from 'vitest';
import { contentLayoutMetrics } from './content-metrics.ts';
import {
  bodyRect,
  bookPaneRect,
  type DeviceLayout,
  type DisplayFeature,
  devicePostureOf,
  dockRailTop,
  freeAreasAvoidingDisplayFeatures,
  navigationStyleOf,
  paneDividerX,
  symmetricContentRect,
  windowSizeClassOf,
} from './device-layout.ts';
import { metricsForTextScale } from './text-scale-metrics.ts';

const noEdges = { left: 0, top: 0, right: 0, bottom: 0 };

function layoutOf(
  width: number,
  height: number,
  padding: Partial<typeof noEdges> = {},
  displayFeatures: readonly DisplayFeature[] = [],
): DeviceLayout {
  return {
    size: { width, height },
    padding: { ...noEdges, ...padding },
    displayFeatures,
    screen: 'unknown',
    duo: { isDuo: false, duoSource: 'none' },
  };
}

/**
 * The four numbers are edges in the window, not a width and height: 400 and 420 make an upright
 * fold 20 wide.
 */
const fold = (
  left: number,
  top: number,
  right: number,
  bottom: number,
  state: DisplayFeature['state'] = 'postureHalfOpened',
): DisplayFeature => ({ bounds: { left, top, right, bottom }, kind: 'fold', state });

describe('window classes', () => {
  // Pairs lie on both sides of a bound: 599 and 600 in width, or 950 and 959 in height at the same
  // width.
  it.each([
    [layoutOf(599, 900), 'compact', 'bottomBar'],
    [layoutOf(599, 950, { left: 44 }), 'compactSquat', 'rail'],
    [layoutOf(599, 959, { left: 44 }), 'compact', 'bottomBar'],
    [layoutOf(600, 900), 'medium', 'bottomBar'],
    [layoutOf(667, 375), 'medium', 'rail'],
    [layoutOf(844, 390), 'expanded', 'rail'],
    [layoutOf(840, 1200), 'expanded', 'bottomBar'],
    [layoutOf(1200, 800), 'large', 'rail'],
  ] as const)('%#: %o', (layout, sizeClass, navigation) => {
    expect([windowSizeClassOf(layout), navigationStyleOf(layout)]).toEqual([sizeClass, navigation]);
  });

  // An inset of 47 leaves the rail 844 - 780 = 64, while one of 80 widens it to 80.
  it('puts the rail on the side of the camera', () => {
    expect(bodyRect(layoutOf(844, 390, { right: 47 }))).toMatchObject({ left: 0, right: 780 });
    expect(bodyRect(layoutOf(844, 390, { left: 80 }))).toMatchObject({ left: 80, right: 844 });
  });

  it('begins the rail below the camera only where four tabs fit', () => {
    expect(dockRailTop(layoutOf(900, 430, { left: 30 }))).toBe(0);
    expect(dockRailTop(layoutOf(900, 431, { left: 30 }))).toBe(153);
  });
});

describe('folds', () => {
  // The upright fold comes first in the list, so the result doesn't follow from their order.
  it('lets a bent table top go before a book', () => {
    const layout = layoutOf(900, 800, {}, [fold(440, 0, 460, 800), fold(0, 390, 900, 410)]);
    expect(devicePostureOf(layout)).toBe('tabletop');
  });

  // The divider is the fold's middle, 410. In a box that begins at 64 this is 346, and each pane
  // keeps 18 away from it: the first runs from 32 to 328, the second from 364 to 804.
  it('parts the panes at a flat fold too', () => {
    const layout = layoutOf(900, 800, {}, [fold(400, 0, 420, 800, 'postureFlat')]);
    expect([devicePostureOf(layout), paneDividerX(layout)]).toEqual(['flat', 410]);
    expect(contentLayoutMetrics('list', layout, 836)).toMatchObject({
      leading: 32,
      primaryWidth: 410 - 64 - 18 - 32,
      secondaryWidth: 836 - 32 - 346 - 18,
    });
    expect(bookPaneRect(layout)).toEqual({ left: 428, top: 0, right: 900, bottom: 800 });
  });

  // The left part ends 8 before the fold and is 492 wide; to the right of it less than 380 is
  // left.
  it('finds the largest free area beside them', () => {
    const layout = layoutOf(900, 400, { top: 20 }, [fold(500, 0, 520, 400)]);
    expect(freeAreasAvoidingDisplayFeatures(layout)).toEqual({
      left: 0,
      top: 20,
      right: 492,
      bottom: 400,
    });
  });

  // The notch's 44 is taken from the other side too, 844 - 44 = 800. With a fold the area begins
  // at 410 + 18 and isn't evened out.
  it('keeps what stands in the middle there beside a notch, unless a fold divides the window', () => {
    const notched = layoutOf(844, 390, { left: 44 });
    expect(symmetricContentRect(notched)).toMatchObject({ left: 44, right: 800 });
    const divided = layoutOf(844, 390, { left: 44 }, [fold(400, 0, 420, 390)]);
    expect(symmetricContentRect(divided)).toMatchObject({ left: 428, right: 844 });
  });
});

describe('columns', () => {
  // At 1100 and 900 the columns leave 96 for sides and gap. At 40 there is no room, and the widths
  // stop at zero instead of going negative.
  it.each([
    ['list', 1100, 570, 434],
    ['list', 1300, 708, 480],
    ['object', 900, 320, 484],
    ['reading', 1300, 320, 600],
    ['reading', 40, 0, 0],
  ] as const)('%s in %i', (kind, width, primaryWidth, secondaryWidth) => {
    // The window stays at least 840 wide, so even the box of 40 is measured in an expanded window.
    const metrics = contentLayoutMetrics(kind, layoutOf(Math.max(width, 840), 800), width);
    expect(metrics).toMatchObject({ primaryWidth, secondaryWidth });
  });
});

describe('text scale', () => {
  // 0.5 and 3 lie beyond the table and take its ends; 1.075 is half way between 1 and 1.15 and
  // goes up.
  it.each([
    [0.5, 0.85],
    [1.075, 1.15],
    [1.2, 1.15],
    [3, 1.5],
  ])('%f takes the step %f', (textScale, step) => {
    expect(metricsForTextScale(textScale).scale).toBe(step);
  });
});
