import { clamp, lerp } from '#base/numbers.ts';
import { type ContentLayoutMetrics, contentLayoutMetrics } from '#ui/layout/content-metrics.ts';
import {
  areaAboveHinge,
  areaBelowHinge,
  bodyRect,
  bottomSafeGap,
  type DeviceLayout,
  devicePostureOf,
  heightOf,
  isLandscape,
  isRailOnRight,
  isShortWindow,
  isWideLayout,
  navigationStyleOf,
  widthOf,
  windowSizeClassOf,
} from '#ui/layout/device-layout.ts';

export interface DialDiscMetrics {
  readonly centreY: number;
  readonly radius: number;
  /** The radius as a share of the plate's at rest. */
  readonly scale: number;
}

export interface HomeDialLayoutOptions {
  readonly keyboardHeight?: number;
  /** The measured height of the panel's first block, less 30. */
  readonly topBlockHeight?: number;
}

/** Where plate, method row and card of the home screen stand in a window. In its body's pixels. */
export interface HomeDialLayout {
  readonly device: DeviceLayout;
  readonly width: number;
  readonly screenHeight: number;
  readonly availableHeight: number;
  readonly topInset: number;
  readonly bottomGap: number;
  readonly topBlockHeight: number;
  /** Plate and panel stand beside each other. */
  readonly isSideBySide: boolean;
  /** Half open and lying: the plate stands above the fold, everything else below. */
  readonly isTabletop: boolean;
  readonly isCompactSquat: boolean;
  /** The two columns when they stand side by side. */
  readonly columns: ContentLayoutMetrics | undefined;
  readonly contentLeft: number;
  readonly contentWidth: number;
  /** What the design's lengths are multiplied with. */
  readonly scale: number;
  readonly dialRadius: number;
  readonly dialCentreY: number;
  readonly methodRowGap: number;
  readonly smallPanelTop: number;
}

export const methodRowHeight = 58;
/** The share of its box that the plate fills. */
export const plateShare = 0.92;
const largestRadius = 250.9;
const dockHeight = 104;
const aboveHingeByDefault = 455.5;
const belowHingeByDefault = 511.5;

const boxHeight = (radius: number): number => (radius * 2) / plateShare;

/** On a small phone that lies on its side, plate and page share what there is. */
function columnsFor(device: DeviceLayout, width: number): ContentLayoutMetrics {
  const metrics = contentLayoutMetrics('object', device, width);
  if (isWideLayout(device)) return metrics;
  const gap = 12;
  const { left, right } = device.padding;
  const [leading, end] = isRailOnRight(device)
    ? [Math.max(gap, left), gap]
    : [gap, Math.max(gap, right)];
  const column = (width - leading - gap - end) / 2;
  return { ...metrics, gap, leading, primaryWidth: column, secondaryWidth: column };
}

export function homeDialLayoutFor(
  device: DeviceLayout,
  { keyboardHeight = 0, topBlockHeight = 66 }: HomeDialLayoutOptions = {},
): HomeDialLayout {
  const { size, padding } = device;
  const sizeClass = windowSizeClassOf(device);
  const isCompactSquat = sizeClass === 'compactSquat';
  const width = widthOf(bodyRect(device));
  const isTabletop = devicePostureOf(device) === 'tabletop';
  const isSideBySide = (isWideLayout(device) || isShortWindow(device)) && isLandscape(device);
  const columns = isSideBySide ? columnsFor(device, width) : undefined;
  const narrow = sizeClass === 'compact' || isCompactSquat;
  const contentWidth = columns?.primaryWidth ?? (narrow ? width : Math.min(width, 520));
  const leastInset = sizeClass === 'medium' ? 24 : 20;
  const topInset = isCompactSquat ? padding.top : Math.max(padding.top, leastInset);
  const bottomGap = keyboardHeight > 0 ? 8 : bottomSafeGap(padding.bottom);
  const smallPanelTop = isCompactSquat
    ? Math.max(64, topInset + 2, size.height - bottomGap - 30 - topBlockHeight - 26)
    : Math.max(64, topInset + 2, size.height - bottomGap - 100 - (topBlockHeight + 18));

  const common = {
    device,
    width,
    screenHeight: size.height,
    availableHeight: size.height - keyboardHeight,
    topInset,
    bottomGap,
    topBlockHeight,
    isSideBySide,
    isTabletop,
    isCompactSquat,
    columns,
    contentLeft: columns?.leading ?? (width - contentWidth) / 2,
    contentWidth,
    smallPanelTop,
  };

  if (isSideBySide) {
    // A low window has no room to give away.
    const short = isShortWindow(device);
    const [methodRowGap, air] = short ? [12, 12] : [56, 64];
    const bar = navigationStyleOf(device) === 'bottomBar' ? dockHeight + bottomGap : padding.bottom;
    const height = size.height - padding.top - bar;
    const box = Math.min(contentWidth - 32, height - methodRowHeight - methodRowGap - air);
    const dialRadius = Math.min(largestRadius, (Math.max(2, box) * plateShare) / 2);
    const used = boxHeight(dialRadius) + methodRowGap + methodRowHeight;
    const dialCentreY = padding.top + (height - used) / 2 + boxHeight(dialRadius) / 2;
    return { ...common, scale: dialRadius / 193, dialRadius, dialCentreY, methodRowGap };
  }

  const scale = clamp(contentWidth / 402, 0, 1.3);
  const methodRowGap = 14 * scale;
  const captions = 27 * scale;
  if (isTabletop) {
    const above = upperPaneHeight(device);
    const room = (above - topInset - 24 - captions) / 2;
    return {
      ...common,
      scale,
      methodRowGap,
      dialRadius: Math.max(60, Math.min(largestRadius, room)),
      dialCentreY: topInset + (above - topInset) / 2,
    };
  }
  const top = topInset + 2 + captions;
  const bottom = smallPanelTop - captions - methodRowHeight - methodRowGap;
  return {
    ...common,
    scale,
    methodRowGap,
    dialRadius: Math.max(60, Math.min(193 * scale, (bottom - top) / 2)),
    dialCentreY: (top + bottom) / 2,
  };
}

const upperPaneHeight = (device: DeviceLayout): number => {
  const above = areaAboveHinge(device);
  return above ? heightOf(above) : aboveHingeByDefault;
};

export const isSplit = (layout: HomeDialLayout): boolean =>
  layout.isSideBySide || layout.isTabletop;

/** The room for the captions between the plate's rim and what stands beside it. */
export const ringLabelBand = ({ scale }: HomeDialLayout): number => 27 * scale;

export const dialBoxHeight = ({ dialRadius }: HomeDialLayout): number => boxHeight(dialRadius);

/** The top of a panel of the given height at the lower edge. */
export const panelTopFor = (layout: HomeDialLayout, height: number): number =>
  Math.max(64, layout.topInset + 2, layout.availableHeight - layout.bottomGap - height);

/** The top of the method row, over a body that begins at the given height. */
export function dialBottomLimit(layout: HomeDialLayout, bodyTop: number): number {
  if (layout.isTabletop) {
    const below = areaBelowHinge(layout.device);
    return below ? below.top + 16 : belowHingeByDefault;
  }
  if (layout.isSideBySide)
    return layout.dialCentreY + dialBoxHeight(layout) / 2 + layout.methodRowGap;
  return bodyTop - ringLabelBand(layout) - methodRowHeight;
}

export const methodRowCentreX = ({ contentLeft, contentWidth }: HomeDialLayout): number =>
  contentLeft + contentWidth / 2;

export function methodRowWidth(layout: HomeDialLayout): number {
  const { contentWidth, scale } = layout;
  return isSplit(layout)
    ? Math.min(460, contentWidth - 16)
    : Math.min(370 * scale, contentWidth - 32);
}

export function todayCardWidth(layout: HomeDialLayout): number {
  const { columns, contentWidth, isTabletop, isCompactSquat, device } = layout;
  if (columns) return columns.secondaryWidth;
  if (isTabletop) return Math.min(contentWidth - 16, 480);
  const narrow = isCompactSquat || windowSizeClassOf(device) === 'compact';
  return narrow ? contentWidth - 16 : contentWidth;
}

export function todayCardLeft(layout: HomeDialLayout): number {
  const { columns, width } = layout;
  if (columns) return columns.leading + columns.primaryWidth + columns.gap;
  return (width - todayCardWidth(layout)) / 2;
}

const belowRowTop = (layout: HomeDialLayout): number =>
  dialBottomLimit(layout, 0) + methodRowHeight + 12;

/** The air around the column beside the plate; a low window has less to give. */
const columnMargin = ({ device }: HomeDialLayout): number => (isShortWindow(device) ? 12 : 32);

export const splitBodyTop = (layout: HomeDialLayout): number =>
  layout.isTabletop ? belowRowTop(layout) : layout.device.padding.top + columnMargin(layout);

export function bottomClearance(layout: HomeDialLayout): number {
  if (layout.isSideBySide) return layout.device.padding.bottom + columnMargin(layout);
  return layout.isTabletop ? layout.bottomGap + 104 : layout.bottomGap;
}

export function splitCardHeight(layout: HomeDialLayout, keyboardHeight: number): number {
  const { padding } = layout.device;
  if (!layout.isTabletop) {
    const hasDock = navigationStyleOf(layout.device) === 'bottomBar';
    const below = hasDock ? dockHeight + layout.bottomGap : bottomClearance(layout);
    return Math.max(0, layout.availableHeight - below - splitBodyTop(layout));
  }
  const below =
    keyboardHeight > 0 ? Math.max(padding.bottom, keyboardHeight + 8) : bottomClearance(layout);
  return Math.max(0, layout.screenHeight - below - belowRowTop(layout));
}

export function coinStageCentreX(layout: HomeDialLayout): number {
  if (layout.isSideBySide) return methodRowCentreX(layout);
  return layout.device.size.width / 2 - bodyRect(layout.device).left;
}

/** The height at which the coins rest in the hand. */
export function coinRowY(layout: HomeDialLayout): number {
  const { device, screenHeight, scale } = layout;
  if (layout.isTabletop) return (areaBelowHinge(device)?.top ?? 495.5) + 160;
  if (layout.isSideBySide) {
    const low = Math.max(screenHeight - 121, belowRowTop(layout) + 20);
    return Math.min(low, screenHeight - device.padding.bottom - 24);
  }
  return layout.smallPanelTop - 54 * scale;
}

export function coinRowXs(layout: HomeDialLayout): readonly [number, number, number] {
  const middle = coinStageCentreX(layout);
  const step = 64 * layout.scale;
  return [middle - step, middle, middle + step];
}

const coinBandTop = ({ topInset, scale }: HomeDialLayout): number => topInset + 2 + 12 * scale;
const coinBandBottom = (layout: HomeDialLayout): number => coinRowY(layout) - 28 * layout.scale;

/** How much the plate grows while coins are thrown. */
function coinStageZoom(layout: HomeDialLayout): number {
  if (layout.isSideBySide) return 1;
  const band = coinBandBottom(layout) - coinBandTop(layout);
  return Math.min(2.2, band / ((layout.dialRadius * 181) / 242));
}

export const restingDisc = ({ dialCentreY, dialRadius }: HomeDialLayout): DialDiscMetrics => ({
  centreY: dialCentreY,
  radius: dialRadius,
  scale: 1,
});

/** The plate over an open page. */
export function smallDisc(layout: HomeDialLayout): DialDiscMetrics {
  const radius = 0.82 * layout.dialRadius;
  return { centreY: layout.topInset + 2 + ringLabelBand(layout) + radius, radius, scale: 0.82 };
}

/** Above a rising panel the plate first moves up, then shrinks; the row keeps it at a distance. */
export function discForBodyTop(
  layout: HomeDialLayout,
  bodyTop: number,
  rowVisibility = 1,
): DialDiscMetrics {
  const rest = restingDisc(layout);
  if (isSplit(layout)) return rest;
  const { dialRadius, topInset, scale } = layout;
  const overRow = dialBottomLimit(layout, bodyTop) - layout.methodRowGap;
  const bottom = lerp(bodyTop - 12, overRow, clamp(rowVisibility, 0, 1));
  const restBottom = rest.centreY + dialRadius;
  if (bottom >= restBottom) return rest;

  const room = Math.max(0, rest.centreY - dialRadius - ringLabelBand(layout) - (topInset + 2));
  const centreY = rest.centreY - Math.min(76 * scale, room, restBottom - bottom);
  if (centreY + dialRadius <= bottom) return { centreY, radius: dialRadius, scale: 1 };
  const top = centreY - dialRadius;
  const radius = Math.max((bottom - top) / 2, 1);
  return { centreY: top + (bottom - top) / 2, radius, scale: radius / dialRadius };
}

/** The plate while coins are thrown: its upper part fills the band above them. */
export function coinStageDisc(layout: HomeDialLayout): DialDiscMetrics {
  const { dialRadius, topInset, screenHeight } = layout;
  if (layout.isSideBySide) return restingDisc(layout);
  if (layout.isTabletop) {
    const height = upperPaneHeight(layout.device);
    const radius = Math.min(2.2 * dialRadius, ((height - topInset - 24) * plateShare) / 2);
    const centreY = topInset + (height - topInset) / 2;
    return { centreY, radius, scale: radius / dialRadius };
  }
  const scale = coinStageZoom(layout);
  const radius = dialRadius * scale;
  const highest = coinBandTop(layout) + (radius * 73) / 242;
  const lowest = Math.max(highest, coinBandBottom(layout) - (radius * 108) / 242);
  return { centreY: clamp((screenHeight * 392) / 874, highest, lowest), radius, scale };
}

/** A value that has one size at each of the stages 0, 1 and 2 and grows evenly between them. */
export const threeStopLerp = (stage: number, a: number, b: number, c: number): number =>
  stage <= 1 ? lerp(a, b, clamp(stage, 0, 1)) : lerp(b, c, clamp(stage - 1, 0, 1));
