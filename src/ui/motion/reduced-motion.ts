import { browserWindow } from '#platform/window.ts';
import { useValue } from '../use-value.ts';

/** The longest that anything may fade for who wants less motion. */
const longestFadeMs = 150;

/**
 * The device's wish for less motion. CSS follows it by itself: `min(240ms, var(--longest-fade))`
 * for a duration, `calc(8px * var(--travel))` for a distance.
 */
export const reducedMotion = browserWindow.reducedMotion;

export const prefersReducedMotion = (): boolean => reducedMotion.value;
export const motionDuration = (durationMs: number): number =>
  reducedMotion.value ? Math.min(durationMs, longestFadeMs) : durationMs;

/** For distances and the like, which go away altogether. */
export const zeroIfReducedMotion = (distance: number): number =>
  reducedMotion.value ? 0 : distance;

/** For views that look different under reduced motion; callbacks ask `prefersReducedMotion()`. */
export const useReducedMotion = (): boolean => useValue(reducedMotion);
