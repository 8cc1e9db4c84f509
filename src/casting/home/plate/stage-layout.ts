/*
 * Turns the positions of panel, page, keyboard, coins and entrance into places and opacities for
 * one frame, keeping no state between frames. `stageLayoutFor` leads: it finds the body's top,
 * from that how visible the row of methods is, and from both the plate's disc. The disc then
 * passes through the keyboard and room rules, which may fade or move it, and is last blended
 * towards its place among the coins. Split layouts leave most of these rules out, since there the
 * body's top does not move with the panel.
 */
import { clamp, lerp } from '#base/numbers.ts';
import { arrive, soak } from '#ui/motion/curves.ts';
import { stagedLayerOpacity } from '#ui/motion/staged-layers.ts';
import type { CoinPlaces, Point } from '../../painters/coin-stage.ts';
import {
  bottomClearance,
  coinRowXs,
  coinRowY,
  coinStageCentreX,
  coinStageDisc,
  type DialDiscMetrics,
  dialBottomLimit,
  dialBoxHeight,
  discForBodyTop,
  type HomeDialLayout,
  isSplit,
  methodRowCentreX,
  methodRowHeight,
  methodRowWidth,
  restingDisc,
  ringLabelBand,
  smallDisc,
  splitBodyTop,
  splitCardHeight,
  threeStopLerp,
  todayCardLeft,
  todayCardWidth,
} from './home-dial-layout.ts';
import type { StagePositions } from './stage-positions.ts';

/**
 * Makes a ramp out of a ratio: `(value - start) / length` is held at 0 before the start and at 1
 * after the end. With start 0.3 and length 0.2, a value of 0.4 gives 0.5.
 */
const share = (value: number): number => clamp(value, 0, 1);

/** Where the plate is drawn. Its box keeps its side and is scaled. */
export interface PlateDisc {
  readonly centre: Point;
  /**
   * Relative to the layout's `dialRadius`: at 1 the plate has exactly that radius. On the canvas
   * the box measures `boxSide * scale`.
   */
  readonly scale: number;
  readonly boxSide: number;
  readonly opacity: number;
  /** Nothing of it can be touched or read out. */
  readonly hidden: boolean;
}

/** A piece of the page over the canvas. */
export interface StagePiece {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  /** Else it ends at a distance from the lower edge. */
  readonly height?: number;
  readonly bottom?: number;
  /**
   * An offset apart from `top`, so that a piece can slide without its place being laid out anew.
   * Only the today card sets it.
   */
  readonly shift?: number;
  readonly opacity: number;
  readonly active: boolean;
}

export interface StageLayout {
  readonly disc: PlateDisc;
  readonly captionsOpacity: number;
  readonly cornersShown: boolean;
  /** The radius that a flash lights up. */
  readonly flashRadius: number;
  readonly methodRow: StagePiece;
  readonly todayCard: StagePiece;
  readonly placeHint: StagePiece;
  readonly page: StagePiece;
  readonly coins: CoinPlaces;
  /**
   * Kept apart from the places, which are worked out in every frame. It is 0 unless the open panel
   * is `method:coins`.
   */
  readonly coinsOpacity: number;
}

/** The body's top between its three sizes, and between the panel and an open page. */
function bodyTops(positions: StagePositions) {
  const { layout, detentTops, detentPosition, stepTops, stepPosition, stageProgress } = positions;
  // When split, this one top replaces both the panel's and the page's, so blending between them
  // changes nothing.
  const split = isSplit(layout) ? splitBodyTop(layout) : undefined;
  const resting = layout.isCompactSquat
    ? layout.smallPanelTop
    : threeStopLerp(detentPosition, ...detentTops);
  const panelTop = split ?? resting;
  const pageTop = split ?? threeStopLerp(stepPosition, ...stepTops);
  return { panelTop, pageTop, bodyTop: lerp(panelTop, pageTop, stageProgress) };
}

const isFact = ({ panelKey }: StagePositions): boolean => panelKey?.startsWith('fact:') ?? false;
/**
 * With no panel open the step counts as 0, whatever `clampedStep` still holds.
 */
const stepOf = ({ panelKey, clampedStep }: StagePositions): number => (panelKey ? clampedStep : 0);
/**
 * Runs from -1 to 1, with 0 at the half-open panel. The clamp keeps a position beyond either end
 * from going further; callers pass the result through `share`, so the lower half counts as 0.
 */
const pastMiddle = ({ detentPosition }: StagePositions): number => clamp(detentPosition, 0, 2) - 1;

/**
 * From 0 to 1 as the plate grows past half its size. Where the half-open panel rests in between, the
 * row of methods is gone already: nobody should find a shadow of it there.
 */
function plateIsBigEnough({ layout, detentTops, keyboardHeight }: StagePositions, scale: number) {
  const atRest = discForBodyTop(layout, detentTops[1]).scale;
  // If the plate at the half-open panel has scale 0.48, the ramp starts there and the row is at 0.
  // Starting at 0.46 would leave it half visible. From 0.5 on no shift is needed, as the ramp from
  // 0.46 is complete by then.
  const least = keyboardHeight === 0 && atRest < 0.5 ? Math.max(0.46, atRest) : 0.46;
  return share((scale - least) / 0.04);
}

const lowWindowHeight = 480;

/** The row of methods makes room before anything reaches it. */
function methodRowVisibility(positions: StagePositions, bodyTop: number): number {
  const { layout, stageProgress, coinStage } = positions;
  const besideCoins = 1 - soak(share(coinStage / 0.37));
  if (isSplit(layout)) return layout.screenHeight < lowWindowHeight ? besideCoins : 1;
  // Full up to the half-open panel, half at position 1.2 and gone from 1.4 on.
  const onPanel = 1 - share(pastMiddle(positions) / 0.4);
  const onPage = isFact(positions) ? 0 : 1 - share((stepOf(positions) - 1) / 0.4);
  // Stays 1 while the limit is at least 8 below the top inset, and falls to 0 over the 6 above
  // that. With an inset of 40, a limit of 48 gives 1, 45 gives 0.5 and 42 gives 0.
  const belowEdge = share((dialBottomLimit(layout, bodyTop) - (layout.topInset + 8)) / 6 + 1);
  // The factors are multiplied, so one of them at 0 is enough to hide the row.
  return (
    lerp(onPanel, onPage, stageProgress) *
    belowEdge *
    plateIsBigEnough(positions, discForBodyTop(layout, bodyTop).scale) *
    besideCoins
  );
}

const mixDiscs = (
  { dialRadius }: HomeDialLayout,
  a: DialDiscMetrics,
  b: DialDiscMetrics,
  way: number,
): DialDiscMetrics => {
  const radius = lerp(a.radius, b.radius, way);
  // The scale is derived from the mixed radius, which keeps `radius` and `scale` in step with each
  // other.
  return { centreY: lerp(a.centreY, b.centreY, way), radius, scale: radius / dialRadius };
};

function discUnderBody(positions: StagePositions, tops: ReturnType<typeof bodyTops>, row: number) {
  const { layout, stepTops, stageProgress } = positions;
  const disc = discForBodyTop(layout, tops.bodyTop, row);
  const step = stepOf(positions);
  if (isSplit(layout) || isFact(positions) || step <= 1) return disc;
  // Past the first step the plate no longer follows the page's top. It starts from where it stood
  // over step 1 and goes to the small disc: with the page fully open, step 1.5 is halfway and step
  // 2 is there.
  const overFirstStep = discForBodyTop(layout, lerp(tops.panelTop, stepTops[1], stageProgress));
  return mixDiscs(layout, overFirstStep, smallDisc(layout), share((step - 1) * stageProgress));
}

const ghostOpacity = 0.2;

/**
 * Behind a panel that the keyboard has pushed over it, the plate would shrink to a dot. It fades
 * out and stands in its resting place again, faintly.
 */
function behindKeyboard(
  { layout, keyboardHeight }: StagePositions,
  disc: DialDiscMetrics,
  bodyTop: number,
  presence: number,
): { readonly disc: DialDiscMetrics; readonly presence: number } {
  if (isSplit(layout) || keyboardHeight <= 0) return { disc, presence };
  // Either sign is enough: a scale fallen from 0.5 to 0.35, or a centre 60 below the body's top.
  const covered = share(Math.max((0.5 - disc.scale) / 0.15, (disc.centreY - bodyTop) / 60));
  const away = covered * share(keyboardHeight / 120);
  // The disc changes places at 0.5, where the presence is 0 on both sides, so no jump is seen. At
  // 0.25 half the presence is left; at 0.75 the plate in its resting place has 0.1, and at 1 it
  // has 0.2.
  return away < 0.5
    ? { disc, presence: presence * (1 - 2 * away) }
    : { disc: restingDisc(layout), presence: ghostOpacity * (2 * away - 1) };
}

/** Large letters may leave no room for the plate: none is better than half of one, or a dot. */
function visibleInItsRoom({ layout, coinStage }: StagePositions, disc: DialDiscMetrics): number {
  if (isSplit(layout)) return 1;
  // How far the top padding reaches over the plate's upper edge. An overlap of 6 halves the
  // visibility, and 12 takes it away.
  const covered = layout.device.padding.top - (disc.centreY - disc.radius);
  const isLarge = share((disc.scale - 0.15) / 0.1);
  // As the coins are taken up the plate leaves this place for the coin stage, so the rule loses
  // its hold until it no longer counts at 1.
  return lerp((1 - share(covered / 12)) * isLarge, 1, coinStage);
}

/** Sizes, places and opacities of everything on the stage, for one frame. */
export function stageLayoutFor(positions: StagePositions): StageLayout {
  const { layout, stageProgress, coinStage, flowFade, entrance } = positions;
  const { dialRadius } = layout;
  const tops = bodyTops(positions);
  // Comes before the disc because the disc is shaped by it. The visibility is itself worked out
  // from a disc without the row, so the two do not go round in a circle.
  const row = methodRowVisibility(positions, tops.bodyTop);
  const under = discUnderBody(positions, tops, row);
  const fading = share(pastMiddle(positions)) * (1 - stageProgress);
  // A small plate fades as the panel rises past its middle, while one of scale 0.5 or more stays.
  // At scale 0.4 with `fading` 0.5, a quarter is lost and 0.75 remains.
  const { disc, presence } = behindKeyboard(
    positions,
    under,
    tops.bodyTop,
    (1 - fading * (1 - share((under.scale - 0.3) / 0.2))) * visibleInItsRoom(positions, under),
  );
  const coinDisc = coinStageDisc(layout);
  // Blends radii, not scales, then divides by the dial's radius to get the scale.
  const scale = lerp(disc.radius, coinDisc.radius, coinStage) / dialRadius;
  const centre = {
    x: lerp(methodRowCentreX(layout), coinStageCentreX(layout), coinStage),
    y: lerp(disc.centreY, coinDisc.centreY, coinStage),
  };

  // The plate comes in from 0 to 400 on this clock, the card from 120 to 440. At an entrance of
  // 0.5 the clock shows 308: the plate is 0.77 through its curve, the card about 0.59. A reduced
  // entrance skips both curves and the delay.
  const entranceMs = entrance * 616;
  const plateIn = positions.entranceReduced ? entrance : arrive(share(entranceMs / 400));
  const cardIn = positions.entranceReduced ? entrance : arrive(share((entranceMs - 120) / 320));
  const cardOpacity = share(cardIn * (1 - stageProgress) * flowFade);
  const split = isSplit(layout);
  const card = { left: todayCardLeft(layout), width: todayCardWidth(layout) };
  const rowTop = dialBottomLimit(layout, tops.bodyTop);
  const rowOpacity = share(row * flowFade);

  // The plate's `hidden` follows presence alone: while it is still coming in, or the flow is
  // faded, its opacity may be 0 without it counting as hidden.
  return {
    disc: {
      centre,
      scale,
      boxSide: dialBoxHeight(layout),
      opacity: share(presence * plateIn * flowFade),
      hidden: presence === 0,
    },
    captionsOpacity: 1 - soak(share(coinStage / 0.37)),
    // Behind the full panel they would be too small for a finger, and its tiles open the same.
    cornersShown: !positions.casting && !positions.coinStageActive && (split || fading < 0.5),
    flashRadius: (dialRadius * scale * 737) / 579,
    methodRow: {
      left: methodRowCentreX(layout) - methodRowWidth(layout) / 2,
      top: rowTop,
      width: methodRowWidth(layout),
      height: 58,
      opacity: rowOpacity,
      active: row >= 0.5,
    },
    todayCard: {
      ...card,
      top: tops.panelTop,
      ...(split
        ? { height: splitCardHeight(layout, positions.keyboardHeight) }
        : { bottom: layout.bottomGap }),
      shift: positions.reducedMotion ? 0 : (1 - cardIn) * 40 + stageProgress * 12,
      opacity: cardOpacity,
      active: stageProgress < 0.5,
    },
    placeHint: placeHint(positions, {
      plateBottom: centre.y + dialRadius * scale,
      rowTop,
      opacity: cardOpacity * row,
    }),
    page: {
      ...card,
      ...pagePlace(positions, tops.pageTop),
      opacity: flowFade,
      active: true,
    },
    coins: coinPlaces(positions, centre, scale, plateIn),
    coinsOpacity:
      positions.panelKey === 'method:coins'
        ? share(stagedLayerOpacity(1, 2, stepOf(positions)) * stageProgress * flowFade)
        : 0,
  };
}

interface HintSurroundings {
  readonly plateBottom: number;
  readonly rowTop: number;
  readonly opacity: number;
}

/**
 * Between plate and methods, or where that is too narrow, between these and the panel. It fades
 * before anything comes near it.
 */
function placeHint(
  { layout, placeHintHeight: height }: StagePositions,
  { plateBottom, rowTop, opacity }: HintSurroundings,
): StagePiece {
  const { dialCentreY, dialRadius, smallPanelTop } = layout;
  // Measured with the small panel at rest, not in this frame, so the hint does not change sides
  // while things move.
  const gapAtRest = dialBottomLimit(layout, smallPanelTop) - (dialCentreY + dialRadius);
  const isAbove = gapAtRest >= height || isSplit(layout);
  const gap = isAbove ? rowTop - plateBottom : ringLabelBand(layout);
  // Full as long as the hint fits, and gone once the gap is 8 too small: a hint 40 high has half
  // its opacity at a gap of 36. A height of 0 shows nothing.
  const shown = height > 0 ? opacity * share((gap - height) / 8 + 1) : 0;
  return {
    left: methodRowCentreX(layout) - methodRowWidth(layout) / 2,
    top: isAbove ? rowTop - height : rowTop + methodRowHeight,
    width: methodRowWidth(layout),
    height,
    opacity: shown,
    active: shown > 0.5,
  };
}

function pagePlace({ layout, keyboardHeight }: StagePositions, pageTop: number) {
  const safeBottom = layout.device.padding.bottom;
  if (layout.isSideBySide)
    return { top: pageTop, bottom: keyboardHeight + bottomClearance(layout) };
  const overKeyboard = keyboardHeight + 8;
  if (!layout.isTabletop)
    return { top: pageTop, bottom: keyboardHeight > 0 ? overKeyboard : layout.bottomGap };
  const bottom = keyboardHeight > 0 ? Math.max(safeBottom, overKeyboard) : bottomClearance(layout);
  const hinge = dialBottomLimit(layout, 0) - 16;
  // The inner limit keeps the page's top from passing its lower end, and the hinge is applied
  // last, so it wins over both. On a screen 900 high with a keyboard of 320, `bottom` is 328 and a
  // wanted top of 600 becomes 572.
  return { top: Math.max(hinge, Math.min(pageTop, layout.screenHeight - bottom)), bottom };
}

function coinPlaces(
  positions: StagePositions,
  centre: Point,
  scale: number,
  plateIn: number,
): CoinPlaces {
  const { layout, panelKey, shortCardSpace, reducedMotion } = positions;
  // Side by side, an open panel counts as step 2 at once, so the card slots do not grow from step
  // to step.
  const step = layout.isSideBySide && panelKey ? 2 : stepOf(positions);
  const y = coinRowY(layout);
  // The toss centre and stage size follow the plate of this frame, so coins and plate move
  // together. Unless motion is reduced, the stage starts at 0.96 of its size and fills out as the
  // plate comes in.
  return {
    handCentres: coinRowXs(layout).map((x) => ({ x, y })),
    handRadius: 20 * layout.scale,
    tossCentre: centre,
    stageSize: layout.dialRadius * scale * (reducedMotion ? 1 : 0.96 + 0.04 * plateIn),
    hingeAngle: undefined,
    cardSlotSize: threeStopLerp(step, 58, 58, shortCardSpace ? 58 : 72),
    cardSlotGap: layout.isSideBySide ? 18 : threeStopLerp(step, 26, 26, shortCardSpace ? 26 : 34),
  };
}
