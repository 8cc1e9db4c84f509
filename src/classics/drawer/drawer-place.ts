import { clamp } from '#base/numbers.ts';

/** In lower windows hardly a line would be in sight over a resting drawer. */
const lowestWindow = 480;

/**
 * How far below the window's top the drawer rests: in its lower half, or as high as its text likes
 * to be seen. In a low window it is always open, and rests nowhere.
 */
export function drawerPeekOffset(height: number, preferredPeekHeight?: number): number {
  if (height < lowestWindow) return 0;
  const middle = 0.45 * height;
  if (preferredPeekHeight === undefined) return middle;
  return Math.max(0.12 * height, Math.min(middle, height - preferredPeekHeight));
}

/** From 0, at rest or lower, to 1, fully open. */
export const drawerExpansion = (offset: number, peek: number): number =>
  peek > 0 ? clamp((peek - offset) / peek, 0, 1) : 1;

interface LetGo {
  readonly offset: number;
  readonly peek: number;
  /** In pixels per second, downward if positive. */
  readonly velocity: number;
  readonly wasOpen: boolean;
}

/** Where a drawer goes that a finger has let go. */
export function drawerRestAfter({ offset, peek, velocity, wasOpen }: LetGo): number | 'closed' {
  if (offset > peek) return velocity > 600 || offset > peek + 90 ? 'closed' : peek;
  if (wasOpen) {
    if (velocity > 1200 && offset > 40) return 'closed';
    return velocity > 300 || offset > 0.4 * peek ? peek : 0;
  }
  return velocity < -300 || offset < 0.6 * peek ? 0 : peek;
}
