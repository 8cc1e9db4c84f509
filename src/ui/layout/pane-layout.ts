/*
 * Works out where two panes stand in a box, one above the other or side by side, as plain numbers.
 * Stacked panes follow the hinge, or else share the height; the widths of panes side by side come
 * from `contentLayoutMetrics` and are then turned around for right-to-left reading.
 */
import { type ContentKind, contentLayoutMetrics } from './content-metrics.ts';
import {
  areaAboveHinge,
  areaBelowHinge,
  type DeviceLayout,
  type Edges,
  hasUprightFold,
  heightOf,
  horizontalHingeFeature,
  type Size,
} from './device-layout.ts';

/**
 * `left` and `top` count from the box. `padding` lies within `size`: the content has to keep it
 * free.
 */
export interface PanePlace {
  readonly left: number;
  readonly top: number;
  readonly size: Size;
  readonly padding: Edges;
}

/**
 * The order is that of the content, not of the screen: `first` may stand on the right.
 */
export type PanePlaces = readonly [first: PanePlace, second: PanePlace];

/** One above the other, parted by a fold that lies across. */
export function stackedPanes(box: Size, layout: DeviceLayout, padding: Edges): PanePlaces {
  const hinge = horizontalHingeFeature(layout)?.bounds;
  const above = areaAboveHinge(layout);
  // Without a hinge or an area above one, a box of 800 gives (800 - 40) / 2 = 380, and the second
  // pane begins at 420. The hinge's numbers are used unshifted, so the box has to begin at the
  // window's top.
  const firstHeight = Math.min(
    box.height,
    hinge?.top ?? (above ? heightOf(above) : (box.height - 40) / 2),
  );
  const secondTop = hinge?.bottom ?? areaBelowHinge(layout)?.top ?? firstHeight + 40;
  const { width } = box;
  return [
    {
      left: 0,
      top: 0,
      size: { width, height: Math.max(0, firstHeight) },
      padding: { left: 0, top: padding.top, right: 0, bottom: 0 },
    },
    {
      left: 0,
      top: secondTop,
      size: { width, height: Math.max(0, box.height - secondTop) },
      padding: { left: 0, top: 0, right: 0, bottom: padding.bottom },
    },
  ];
}

interface SideBySide {
  readonly kind: ContentKind;
  readonly layout: DeviceLayout;
  readonly padding: Edges;
  /** Where in the window the box begins. */
  readonly boxLeft: number;
  readonly isRightToLeft: boolean;
}

export function sideBySidePanes(
  box: Size,
  { kind, layout, padding, boxLeft, isRightToLeft }: SideBySide,
): PanePlaces {
  const metrics = contentLayoutMetrics(kind, layout, box.width, boxLeft);
  const { leading, primaryWidth, gap, secondaryWidth } = metrics;
  // The top padding moves the pane down, whereas the bottom one is handed on, so that content can
  // reach under it.
  const pane = (left: number, width: number): PanePlace => ({
    left,
    top: padding.top,
    size: { width, height: Math.max(0, box.height - padding.top) },
    padding: { left: 0, top: 0, right: 0, bottom: padding.bottom },
  });
  const first = pane(leading, primaryWidth);
  const second = pane(leading + primaryWidth + gap, secondaryWidth);
  if (!isRightToLeft) return [first, second];
  // A fold stays where it is, whichever way people read.
  if (hasUprightFold(layout)) return [second, first];
  // In a box of 1000, a pane at 32 that is 300 wide moves to 1000 - 32 - 300 = 668.
  const mirrored = (place: PanePlace) =>
    pane(box.width - place.left - place.size.width, place.size.width);
  return [mirrored(first), mirrored(second)];
}
