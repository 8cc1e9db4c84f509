/*
 * Finds the slip that an arrow, Home or End leads to. The slips must come in reading order: left
 * and right step through the list, across rows and months, while up and down look for the next
 * other top.
 */
import type { SlipPlace } from './shelf-places.ts';

/** The slip that a key leads to from another one; nothing for other keys and at the ends. */
export function slipAfterKey(
  slips: readonly SlipPlace[],
  fromId: string,
  key: string,
  isRightToLeft: boolean,
): SlipPlace | undefined {
  const from = slips.findIndex(({ sign }) => sign.id === fromId);
  const here = slips[from];
  if (!here) return undefined;
  switch (key) {
    case 'ArrowLeft':
      return slips[from + (isRightToLeft ? 1 : -1)];
    case 'ArrowRight':
      return slips[from + (isRightToLeft ? -1 : 1)];
    case 'ArrowUp':
      return nearestIn(slips, slips.findLast(({ top }) => top < here.top)?.top, here);
    case 'ArrowDown':
      return nearestIn(slips, slips.find(({ top }) => top > here.top)?.top, here);
    case 'Home':
      return slips[0];
    case 'End':
      return slips.at(-1);
  }
}

/**
 * Takes the last slip at or before the same start, so a short row gives its final one. Without a
 * row, nothing matches.
 */
function nearestIn(slips: readonly SlipPlace[], rowTop: number | undefined, { start }: SlipPlace) {
  return slips.filter(({ top }) => top === rowTop).findLast((slip) => slip.start <= start);
}
