import { clamp } from '#base/numbers.ts';
import type { Edges } from '#platform/window.ts';

export type { Edges } from '#platform/window.ts';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** A rectangle by its edges, in the coordinates of the window. */
export type Rectangle = Edges;

export interface DisplayFeature {
  readonly bounds: Rectangle;
  readonly kind: 'hinge' | 'fold' | 'cutout';
  readonly state: 'postureFlat' | 'postureHalfOpened' | 'unknown';
}

export type WindowSizeClass = 'compact' | 'compactSquat' | 'medium' | 'expanded' | 'large';
export type NavigationStyle = 'rail' | 'bottomBar';
export type PostureClass = 'flat' | 'tabletop' | 'book';
export type DisplayScreen = 'outer' | 'unknown';
export type HingeStatus = 'closed' | 'partiallyOpen' | 'open';

export interface DuoInfo {
  readonly isDuo: boolean;
  readonly duoSource: string;
}

/** What a window, or a pane of it, offers to what is laid out in it. */
export interface DeviceLayout {
  readonly size: Size;
  readonly padding: Edges;
  readonly displayFeatures: readonly DisplayFeature[];
  /** Set for the panes of a split page, which keep the posture of their window. */
  readonly postureOverride?: PostureClass;
  readonly hinge?: HingeStatus;
  readonly screen: DisplayScreen;
  readonly duo: DuoInfo;
}

export const widthOf = ({ left, right }: Rectangle): number => right - left;
export const heightOf = ({ top, bottom }: Rectangle): number => bottom - top;

export function windowSizeClassOf({ size: { width, height }, padding }: DeviceLayout) {
  if (width >= 1200) return 'large' satisfies WindowSizeClass;
  if (width >= 840) return 'expanded' satisfies WindowSizeClass;
  if (width >= 600) return 'medium' satisfies WindowSizeClass;
  const lying = height < 1.6 * width && Math.max(padding.left, padding.right) >= 44;
  return lying ? 'compactSquat' : ('compact' satisfies WindowSizeClass);
}

export const isWideLayout = (layout: DeviceLayout): boolean => layout.size.width >= 840;

export const isShortWindow = ({ size }: DeviceLayout): boolean => size.height < 480;

export const isLandscape = ({ size }: DeviceLayout): boolean => size.width > size.height;

export function navigationStyleOf(layout: DeviceLayout): NavigationStyle {
  const lying = windowSizeClassOf(layout) === 'compactSquat';
  const hasRoomBeside = isLandscape(layout) && (isWideLayout(layout) || isShortWindow(layout));
  return lying || hasRoomBeside ? 'rail' : 'bottomBar';
}

export const railWidth = ({ padding }: DeviceLayout): number =>
  Math.max(64, padding.left, padding.right);

/** The rail stands on the side of the camera. */
export const isRailOnRight = ({ padding }: DeviceLayout): boolean => padding.right > padding.left;

/** The window without the navigation rail. */
export function bodyRect(layout: DeviceLayout): Rectangle {
  const { width, height } = layout.size;
  const rail = navigationStyleOf(layout) === 'rail' ? Math.min(railWidth(layout), width) : 0;
  return isRailOnRight(layout)
    ? { left: 0, top: 0, right: width - rail, bottom: height }
    : { left: rail, top: 0, right: width, bottom: height };
}

const bends = ({ kind }: DisplayFeature): boolean => kind !== 'cutout';

const overlapsWindow = ({ size }: DeviceLayout, { bounds }: DisplayFeature): boolean =>
  bounds.left < size.width && bounds.right > 0 && bounds.top < size.height && bounds.bottom > 0;

const counts = (layout: DeviceLayout, feature: DisplayFeature): boolean =>
  bends(feature) && (layout.postureOverride !== undefined || overlapsWindow(layout, feature));

const isLyingDown = ({ bounds }: DisplayFeature): boolean =>
  heightOf(bounds) > 0 && heightOf(bounds) < widthOf(bounds);

const isUpright = ({ bounds }: DisplayFeature): boolean =>
  widthOf(bounds) > 0 && widthOf(bounds) < heightOf(bounds);

export function horizontalHingeFeature(layout: DeviceLayout): DisplayFeature | undefined {
  return layout.displayFeatures.find(
    (feature) =>
      counts(layout, feature) && feature.state === 'postureHalfOpened' && isLyingDown(feature),
  );
}

export const hasUprightFold = (layout: DeviceLayout): boolean =>
  layout.displayFeatures.some(
    (feature) => bends(feature) && isUpright(feature) && overlapsWindow(layout, feature),
  );

export const centreX = ({ bounds }: DisplayFeature): number => (bounds.left + bounds.right) / 2;

/** The fold nearest to the middle, open or half open. */
export function verticalHingeFeature(layout: DeviceLayout): DisplayFeature | undefined {
  const fromMiddle = (feature: DisplayFeature) =>
    Math.abs(centreX(feature) - layout.size.width / 2);
  return layout.displayFeatures
    .filter((feature) => counts(layout, feature) && isUpright(feature))
    .reduce<DisplayFeature | undefined>(
      (nearest, feature) =>
        nearest && fromMiddle(nearest) <= fromMiddle(feature) ? nearest : feature,
      undefined,
    );
}

export function areaAboveHinge(layout: DeviceLayout): Rectangle | undefined {
  const hinge = horizontalHingeFeature(layout);
  const { width, height } = layout.size;
  return hinge && { left: 0, top: 0, right: width, bottom: clamp(hinge.bounds.top, 0, height) };
}

export function areaBelowHinge(layout: DeviceLayout): Rectangle | undefined {
  const hinge = horizontalHingeFeature(layout);
  const { width, height } = layout.size;
  return (
    hinge && { left: 0, top: clamp(hinge.bounds.bottom, 0, height), right: width, bottom: height }
  );
}

export function devicePostureOf(layout: DeviceLayout): PostureClass {
  if (layout.postureOverride) return layout.postureOverride;
  if (horizontalHingeFeature(layout)) return 'tabletop';
  return verticalHingeFeature(layout)?.state === 'postureHalfOpened' ? 'book' : 'flat';
}

/** Where two panes meet. */
export function paneDividerX(layout: DeviceLayout): number | undefined {
  if (!isWideLayout(layout)) return undefined;
  const hinge = verticalHingeFeature(layout);
  return hinge ? centreX(hinge) : layout.size.width / 2;
}

export function paneGap(layout: DeviceLayout): number {
  if (!isWideLayout(layout)) return 0;
  const hinge = verticalHingeFeature(layout);
  return hinge ? Math.max(32, widthOf(hinge.bounds) + 16) : 32;
}

/** The right-hand page of a device held like a book. */
export function bookPaneRect(layout: DeviceLayout): Rectangle | undefined {
  const divider = paneDividerX(layout);
  if (divider === undefined) return undefined;
  const body = bodyRect(layout);
  return {
    left: clamp(divider + paneGap(layout) / 2, body.left, body.right),
    top: 0,
    right: body.right,
    bottom: layout.size.height,
  };
}

/** A folding phone half open and lying on its side, seen on its outer screen. */
export function isHalfOpenLandscape(layout: DeviceLayout): boolean {
  return (
    layout.duo.isDuo &&
    isShortWindow(layout) &&
    isLandscape(layout) &&
    layout.hinge === 'partiallyOpen' &&
    layout.screen === 'outer'
  );
}

const clearance = 8;

function cutAround(area: Rectangle, hole: Rectangle): readonly Rectangle[] {
  const isClear =
    hole.right + clearance <= area.left ||
    hole.left - clearance >= area.right ||
    hole.bottom + clearance <= area.top ||
    hole.top - clearance >= area.bottom;
  if (isClear) return [area];
  return [
    { ...area, right: hole.left - clearance },
    { ...area, left: hole.right + clearance },
    { ...area, bottom: hole.top - clearance },
    { ...area, top: hole.bottom + clearance },
  ].filter((piece) => widthOf(piece) > 0 && heightOf(piece) > 0);
}

const areaOf = (rectangle: Rectangle): number => widthOf(rectangle) * heightOf(rectangle);

/** The largest piece of the safe area that keeps clear of folds, hinges and cameras. */
export function freeAreasAvoidingDisplayFeatures({
  size,
  padding,
  displayFeatures,
}: DeviceLayout): Rectangle {
  const safe: Rectangle = {
    left: padding.left,
    top: padding.top,
    right: size.width - padding.right,
    bottom: size.height - padding.bottom,
  };
  return displayFeatures
    .map(({ bounds }) => bounds)
    .filter((bounds) => widthOf(bounds) > 0 && heightOf(bounds) > 0)
    .reduce<readonly Rectangle[]>(
      (free, hole) => free.flatMap((area) => cutAround(area, hole)),
      [safe],
    )
    .reduce((largest, area) => (areaOf(area) > areaOf(largest) ? area : largest), {
      left: 0,
      top: 0,
      right: 0,
      bottom: 0,
    });
}

/** The same, but in the middle of a window that nothing divides: a notch takes as much on both sides. */
export function symmetricContentRect(layout: DeviceLayout): Rectangle {
  const free = freeAreasAvoidingDisplayFeatures(layout);
  const { size, padding, displayFeatures } = layout;
  const isDivided = displayFeatures.some(
    ({ bounds }) => widthOf(bounds) > 0 && heightOf(bounds) > 0,
  );
  if (isDivided) return free;
  const inset = Math.max(padding.left, padding.right);
  return { ...free, left: inset, right: size.width - inset };
}

/** Where the rail begins: below the camera of a phone that lies on its side, if there is room. */
export function dockRailTop({ size, padding }: DeviceLayout): number {
  const hasSideCamera = Math.max(padding.left, padding.right) >= 24 && padding.top < 24;
  return hasSideCamera && size.height - 161 >= 270 ? 153 : padding.top;
}

/** What to keep between a floating thing and the window's lower edge. */
export function bottomSafeGap(safeBottom: number): number {
  // Only a bar with buttons is this high; a gesture line may be covered.
  return safeBottom >= 40 ? safeBottom + 8 : 8;
}

/** The room that a page leaves for the dock. */
export const pageBottomReserve = (safeBottom: number, axis: 'horizontal' | 'vertical'): number =>
  axis === 'vertical' ? 0 : bottomSafeGap(safeBottom) + 104 + 12;
