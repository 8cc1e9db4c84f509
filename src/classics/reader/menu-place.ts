import { clamp } from '#base/numbers.ts';

/** Between the passage and its menu, and below both. */
export const gap = 16;
const shortest = 120;

interface Room {
  readonly highest: number;
  readonly lowest: number;
  readonly menuHeight: number;
}

/** The passage stays in its place as far as it can. The menu stands below it, or else above. */
export function arrangeMenu(
  wantedTop: number,
  cardHeight: number,
  { highest, lowest, menuHeight }: Room,
) {
  const top = clamp(wantedTop, highest, lowest - Math.min(cardHeight, shortest));
  const roomAboveMenu = lowest - menuHeight - gap - top;
  const isAbove = cardHeight > roomAboveMenu && top - gap - menuHeight >= highest;
  return { top, isAbove, longest: isAbove ? lowest - top : Math.max(shortest, roomAboveMenu) };
}
