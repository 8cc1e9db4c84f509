/*
 * Works out where a sheet lies and how large it may get, from the layout alone and without
 * touching the page. A wide window gets a floating card, placed in the book's pane if there is one
 * or else in the piece between the folds that is nearest to the anchor. Any other window gets a
 * panel at the lower edge, and there folds play no part.
 */
import type { Point } from '../gestures/track-drag.ts';
import {
  bodyRect,
  bookPaneRect,
  type DeviceLayout,
  type DisplayFeature,
  devicePostureOf,
  heightOf,
  isWideLayout,
  type Rectangle,
  widthOf,
  windowSizeClassOf,
} from '../layout/device-layout.ts';

/** Paper for what is read and written, skin for what is chosen. */
export type SheetSurfaceStyle = 'paper' | 'skin';

export interface SheetPlace {
  /** A card in the middle, not a panel at the lower edge. */
  readonly floating: boolean;
  /** The part of the window that it lies in. */
  readonly area: Rectangle;
  readonly width: number;
  readonly maxHeight: number;
  readonly radius: number;
}

interface SheetWish {
  readonly layout: DeviceLayout;
  readonly surface: SheetSurfaceStyle;
  readonly tall: boolean;
  readonly anchor: Point;
}

/** The pieces on both sides of a fold. */
function cutBy(area: Rectangle, { bounds }: DisplayFeature): readonly Rectangle[] {
  // A fold taller than it is wide parts left from right, any other parts top from bottom. One from
  // 490 to 510 in a width of 1000 leaves 0 to 490 and 510 to 1000.
  const upright = widthOf(bounds) < heightOf(bounds);
  const pieces = upright
    ? [
        { ...area, right: Math.min(area.right, bounds.left) },
        { ...area, left: Math.max(area.left, bounds.right) },
      ]
    : [
        { ...area, bottom: Math.min(area.bottom, bounds.top) },
        { ...area, top: Math.max(area.top, bounds.bottom) },
      ];
  // A fold at the edge or beside the area yields one piece with no size or a negative one, which
  // is dropped here.
  return pieces.filter((piece) => widthOf(piece) > 0 && heightOf(piece) > 0);
}

function distanceTo({ left, top, right, bottom }: Rectangle, { x, y }: Point): number {
  // Each axis counts 0 while the point lies within the rectangle's span. The sum stays squared,
  // which is enough for comparing.
  const dx = Math.max(left - x, 0, x - right);
  const dy = Math.max(top - y, 0, y - bottom);
  return dx * dx + dy * dy;
}

function areaFor(layout: DeviceLayout, anchor: Point): Rectangle {
  // Cutouts don't divide the window, and neither does a fold without any width or height.
  const folds = layout.displayFeatures.filter(
    ({ kind, bounds }) => kind !== 'cutout' && widthOf(bounds) > 0 && heightOf(bounds) > 0,
  );
  const body = bodyRect(layout);
  // Each fold cuts every piece the folds before it have left. Of two pieces equally near the
  // anchor, the earlier one stays.
  return folds
    .reduce<readonly Rectangle[]>(
      (areas, fold) => areas.flatMap((area) => cutBy(area, fold)),
      [body],
    )
    .reduce((nearest, area) =>
      distanceTo(area, anchor) < distanceTo(nearest, anchor) ? area : nearest,
    );
}

export function sheetPlace({ layout, surface, tall, anchor }: SheetWish): SheetPlace {
  const { width, height } = layout.size;
  const radius = surface === 'skin' ? 24 : 28;
  const book = devicePostureOf(layout) === 'book' ? bookPaneRect(layout) : undefined;

  if (isWideLayout(layout)) {
    const area = book ?? areaFor(layout, anchor);
    // The width leaves 32 pixels free in all and never falls below 0. For the height, the fixed 48
    // pixels take over from the share once the area is lower than 400.
    return {
      floating: true,
      area,
      width: Math.min(surface === 'skin' ? 480 : 560, Math.max(0, widthOf(area) - 32)),
      maxHeight: Math.min(0.88 * heightOf(area), heightOf(area) - 48),
      radius,
    };
  }

  // Even a tall sheet leaves a strip free in a window lower than 480: at 400 it gets 352. At 844
  // it may take everything, and one that isn't tall gets 474.75.
  const share = tall ? (height < 480 ? 0.88 : 1) : 0.5625;
  return {
    floating: false,
    area: { left: 0, top: 0, right: width, bottom: height },
    width: windowSizeClassOf(layout) === 'medium' ? Math.min(640, width) : width,
    maxHeight: height * share,
    radius,
  };
}
