import type { ShelfMonthGroup } from '#days/month-groups.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { Size } from '#ui/layout/device-layout.ts';

/** How slips hang in rows of a given width. */
export interface RowPlan {
  readonly perRow: number;
  readonly slip: Size;
}

export const slipGap = 14;
const rowGap = 18;
const monthGap = 28;
const captionGap = 10;

/** The proportions of a slip on a phone. */
const phoneSlip = { width: 77, height: 188 };
const widestBesideDetail = 104;
const widestStep = 114;

export type ShelfForm = 'phone' | 'wide' | 'besideDetail';

export function planRows(form: ShelfForm, width: number): RowPlan {
  const perRow =
    form === 'besideDetail'
      ? Math.max(3, Math.floor((width + slipGap) / (widestBesideDetail + slipGap)))
      : form === 'phone'
        ? 4
        : Math.max(4, Math.ceil((width + slipGap) / widestStep));
  const share = (width - (perRow - 1) * slipGap) / perRow;
  const slipWidth = Math.max(
    0,
    form === 'besideDetail' ? Math.min(widestBesideDetail, share) : share,
  );
  const height =
    form === 'phone'
      ? phoneSlip.height
      : Math.round((slipWidth * phoneSlip.height) / phoneSlip.width);
  return { perRow, slip: { width: slipWidth, height } };
}

interface Place {
  readonly top: number;
  readonly bottom: number;
  /** Counted among the months on the shelf, the latest first. */
  readonly month: number;
  readonly group: ShelfMonthGroup;
}

export interface CaptionPlace extends Place {
  readonly kind: 'caption';
}

export interface SlipPlace extends Place {
  readonly kind: 'slip';
  readonly sign: SignResult;
  readonly index: number;
  /** From where reading begins. */
  readonly start: number;
}

export interface ShelfPlaces {
  readonly height: number;
  /** From top to bottom, as people read them. */
  readonly items: readonly (CaptionPlace | SlipPlace)[];
}

/** Where everything hangs on a shelf of any length, without looking at any of it. */
export function placeSlips(
  groups: readonly ShelfMonthGroup[],
  { perRow, slip }: RowPlan,
  captionHeightOf: (group: ShelfMonthGroup) => number,
): ShelfPlaces {
  const items: (CaptionPlace | SlipPlace)[] = [];
  let top = 0;
  for (const [month, group] of groups.entries()) {
    if (month > 0) top += monthGap;
    const bottom = top + captionHeightOf(group);
    items.push({ kind: 'caption', top, bottom, month, group });
    top = bottom + captionGap;
    for (const [index, sign] of group.signs.entries()) {
      const column = index % perRow;
      if (column === 0 && index > 0) top += slip.height + rowGap;
      items.push({
        kind: 'slip',
        top,
        bottom: top + slip.height,
        start: column * (slip.width + slipGap),
        month,
        group,
        sign,
        index,
      });
    }
    top += slip.height;
  }
  return { height: top, items };
}

/** The first item for which the question is answered by yes; from there on it always is. */
function firstPlace(count: number, isPast: (place: number) => boolean): number {
  let [low, high] = [0, count];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (isPast(middle)) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** What lies between two heights. */
export function itemsBetween({ items }: ShelfPlaces, top: number, bottom: number) {
  return items.slice(
    firstPlace(items.length, (place) => items[place]!.bottom > top),
    firstPlace(items.length, (place) => items[place]!.top >= bottom),
  );
}
