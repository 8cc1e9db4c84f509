import { ValueNotifier } from '#base/notifier.ts';
import type { Color } from '../color/color.ts';

/**
 * What the phone's own bar at the top is tinted with, where a page reaches up to it with another
 * colour than the skin's paper.
 */
export const statusBarTint = new ValueNotifier<Color | undefined>(undefined);
