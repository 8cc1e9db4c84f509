import { clamp } from '#base/numbers.ts';
import type { DetentOffsets } from '#ui/gestures/detent-drag-tracker.ts';
import { type HomeDialLayout, panelTopFor, smallDisc } from '../plate/home-dial-layout.ts';
import type { MethodPanelFit } from './home-view.ts';

/** Heights of the blocks of the day's panel, as measured; these stand in until they are. */
export interface PanelBlocks {
  /** The handle and the card under it, less 30. */
  readonly topBlock: number;
  /** What joins them at the middle size, and then at the full one. */
  readonly middleBlock: number;
  readonly lowerBlock: number;
}

export const usualPanelBlocks: PanelBlocks = { topBlock: 66, middleBlock: 148, lowerBlock: 330 };

const isMethodKey = (key: string): boolean => key.startsWith('method:');

/** Below this line a page covers more of the small plate than may be. */
export function discBottom(layout: HomeDialLayout): number {
  const { centreY, radius } = smallDisc(layout);
  return centreY + 0.55 * radius + 8;
}

export const isKeyboardUp = (layout: HomeDialLayout): boolean =>
  layout.availableHeight < layout.screenHeight - 0.5;

/** The top of the day's panel when it shows that much above the dock. */
const dayPanelTop = (layout: HomeDialLayout, height: number): number =>
  Math.max(64, layout.topInset + 2, layout.screenHeight - layout.bottomGap - 100 - height);

export function panelStops(layout: HomeDialLayout, blocks: PanelBlocks): DetentOffsets {
  const middle = blocks.topBlock + 30 + blocks.middleBlock;
  return [
    layout.smallPanelTop,
    dayPanelTop(layout, middle),
    dayPanelTop(layout, middle + blocks.lowerBlock),
  ];
}

/** A page has a footer, unless it is cast from within it or from the plate. */
const hasExtraRow = (key: string): boolean =>
  isMethodKey(key) && key !== 'method:numbers' && key !== 'method:dial';

/** Height of a page at step 0, and from step 1 on. */
const contentHeights: Readonly<Record<string, readonly [number, number]>> = {
  'method:coins': [0, 170],
  'method:text': [52, 146],
  'method:numbers': [84, 322],
  'method:observed': [52, 108],
  'method:time': [32, 252],
  'method:daily': [58, 108],
  'method:dial': [0, 120],
};

/** How high a page's content probably is, until it has been measured. */
export function usualContentHeight(key: string, step: number): number {
  const [lowest, other] = contentHeights[key] ?? [230, 230];
  return (step === 0 ? lowest : other) + 58 + (hasExtraRow(key) ? 92 : 20);
}

/** The height of a page with its frame, at steps 0 and 1. */
export const pageHeight = (key: string, step: number, contentHeight: number): number =>
  contentHeight + 22 + (step === 1 && hasExtraRow(key) ? 16 : 0);

/** Which of a page's three steps there is room for above the lower edge. */
export function methodPanelFitFor(
  layout: HomeDialLayout,
  key: string,
  heightAtStep1: number,
): MethodPanelFit {
  if (!isMethodKey(key) || key === 'method:dial' || isKeyboardUp(layout)) return 'none';
  const top = panelTopFor(layout, heightAtStep1);
  const line = discBottom(layout);
  if (top < line - 0.5) return 'noLarge';
  return top < line + 48 ? 'merged' : 'none';
}

const stepsOfFit: Readonly<Record<MethodPanelFit, readonly number[]>> = {
  none: [0, 1, 2],
  merged: [0, 2],
  noLarge: [0, 1],
};

export function availableStepsFor(
  key: string,
  fit: MethodPanelFit,
  coinsInHand: boolean,
): readonly number[] {
  if (!isMethodKey(key)) return [1];
  if (key === 'method:coins' && coinsInHand) return [0];
  return key === 'method:dial' ? [0, 1] : stepsOfFit[fit];
}

/** The step itself where a page has it, else the one that stands for it. */
export function nearestAvailableStep(available: readonly number[], step: number): number {
  if (available.includes(step)) return step;
  if (step === 1 && available.includes(2)) return 2;
  return clamp(step, available[0]!, available.at(-1)!);
}

interface PageHeights {
  readonly atStep0: number;
  readonly atStep1: number;
  readonly contentAtStep2: number;
}

/** The top of a page at its three steps; each lies at least a pixel above the one before. */
export function pageStops(
  layout: HomeDialLayout,
  key: string,
  fit: MethodPanelFit,
  { atStep0, atStep1, contentAtStep2 }: PageHeights,
): DetentOffsets {
  const first = panelTopFor(layout, atStep1);
  if (!isMethodKey(key)) return [first + 64, first, first - 64];
  if (key === 'method:dial') {
    const low = panelTopFor(layout, atStep0);
    const raised = Math.min(first, low - 1);
    return [low, raised, raised - (low - raised)];
  }
  const low = Math.min(layout.smallPanelTop, panelTopFor(layout, atStep0));
  const disc = discBottom(layout);
  const [middle, high] = ((): readonly [number, number] => {
    if (isKeyboardUp(layout))
      return [first, Math.min(disc, panelTopFor(layout, contentAtStep2 + 22))];
    if (fit === 'merged') return [(low + disc) / 2, disc];
    const raised = Math.min(first, low - 64);
    return [raised, fit === 'noLarge' ? raised - (low - raised) : disc];
  })();
  const safeMiddle = Math.min(middle, low - 1);
  return [low, safeMiddle, Math.min(high, safeMiddle - 1)];
}
