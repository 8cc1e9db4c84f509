export type DockScrollIntent = 'shrink' | 'expand';

/** Where a page stands that scrolls, in pixels. */
export interface ScrollPosition {
  readonly top: number;
  /** The furthest that it can scroll. */
  readonly end: number;
}

export interface DockScroll {
  /** How far the page went in one direction. */
  readonly distance: number;
  readonly intent?: DockScrollIntent;
}

const nearTop = 4;
const shrinkAfter = 24;
const expandAfter = -12;

export const isAtTop = ({ top, end }: ScrollPosition): boolean => top <= nearTop || end <= 0;

export const isMoreBelow = ({ top, end }: ScrollPosition): boolean => end - top > 1;

/** What a scroll means for the dock: reading on makes it small, turning back brings it back. */
export function dockScrollAfter(
  distance: number,
  before: ScrollPosition,
  now: ScrollPosition,
): DockScroll {
  if (isAtTop(now)) return { distance: 0, intent: 'expand' };
  const step = now.top - before.top;
  // Past its end a page bounces back by itself.
  if (step === 0 || now.top > now.end || before.top > now.end) return { distance };
  const travelled = Math.sign(step) === Math.sign(distance) ? distance + step : step;
  if (travelled > shrinkAfter) return { distance: travelled, intent: 'shrink' };
  if (travelled < expandAfter) return { distance: expandAfter, intent: 'expand' };
  return { distance: travelled };
}
