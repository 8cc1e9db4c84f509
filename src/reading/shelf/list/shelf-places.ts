/*
 * Turns month groups and a shelf width into pixel positions. The row plan settles how many slips a
 * row holds and their size, and the months are stacked from those numbers and the sign counts, so
 * no slip has to be made to know where a month lies. Lookups first pick months by their bounds or
 * sign ids, and ask only those for their items. Tops count from the upper edge of the shelf,
 * starts from the side where reading begins.
 */
import { onDemand } from '#base/on-demand.ts';
import type { ShelfMonthGroup } from '#days/month-groups.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { Size } from '#ui/layout/device-layout.ts';

/** How slips hang in rows of a given width. */
export interface RowPlan {
  readonly perRow: number;
  readonly slip: Size;
}

const slipGap = 14;
const rowGap = 18;
const monthGap = 28;
const captionGap = 10;

/** The proportions of a slip on a phone. */
const phoneSlip = { width: 77, height: 188 };
const widestBesideDetail = 104;
const widestStep = 114;

export type ShelfForm = 'phone' | 'wide' | 'besideDetail';

export function planRows(form: ShelfForm, width: number): RowPlan {
  // Beside a detail, as many slips of full width as fit: 640 gives floor(654 / 118) = 5. On a wide
  // shelf, rounding up keeps a slip within 114 - 14 = 100. The gap added to the width makes up for
  // the last slip, which has none after it.
  const perRow =
    form === 'besideDetail'
      ? Math.max(3, Math.floor((width + slipGap) / (widestBesideDetail + slipGap)))
      : form === 'phone'
        ? 4
        : Math.max(4, Math.ceil((width + slipGap) / widestStep));
  const share = (width - (perRow - 1) * slipGap) / perRow;
  // At width 0 on a phone the share is -42 / 4 = -10.5, which must not become a negative width.
  const slipWidth = Math.max(
    0,
    form === 'besideDetail' ? Math.min(widestBesideDetail, share) : share,
  );
  // A phone keeps 188 however narrow its slips get; elsewhere the height follows the width, so 104
  // gives 254.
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

type Item = CaptionPlace | SlipPlace;

/** A month on the shelf; its items are made when it comes near the view. */
interface MonthPlace {
  readonly top: number;
  readonly bottom: number;
  readonly signs: readonly SignResult[];
  readonly items: () => readonly Item[];
}

export interface ShelfPlaces {
  readonly height: number;
  readonly months: readonly MonthPlace[];
  /** From top to bottom, as people read them. */
  readonly items: readonly Item[];
}

/** Where everything hangs on a shelf of any length, without looking at any of it. */
export function placeSlips(
  groups: readonly ShelfMonthGroup[],
  rows: RowPlan,
  captionHeightOf: (group: ShelfMonthGroup) => number,
): ShelfPlaces {
  const { perRow, slip } = rows;
  // Starts one gap above the shelf, so that the first month lands at 0. Each month moves it on, so
  // the groups must be gone through in order.
  let bottom = -monthGap;
  const months = groups.map((group, month): MonthPlace => {
    const top = bottom + monthGap;
    const caption = {
      kind: 'caption',
      top,
      bottom: top + captionHeightOf(group),
      month,
      group,
    } as const;
    const { signs } = group;
    const rowCount = Math.ceil(signs.length / perRow);
    // The gap after the last row is taken off: a caption of 16 at the top and six slips of 188 in
    // rows of 4 end at 16 + 10 + 2 * 206 - 18 = 420.
    bottom = caption.bottom + captionGap + rowCount * (slip.height + rowGap) - rowGap;
    return { top, bottom, signs, items: onDemand(() => [caption, ...slipsBelow(caption, rows)]) };
  });
  const items = onDemand(() => months.flatMap((month) => month.items()));
  return {
    height: Math.max(0, bottom),
    months,
    // A getter, so that the whole list isn't asked for when only the months or the height are
    // read.
    get items() {
      return items();
    },
  };
}

function slipsBelow(
  { bottom, month, group }: CaptionPlace,
  { perRow, slip }: RowPlan,
): readonly SlipPlace[] {
  return group.signs.map((sign, index) => {
    // Must step by the same row height as placeSlips, or slips would leave the bounds by which
    // their month is found.
    const top = bottom + captionGap + Math.floor(index / perRow) * (slip.height + rowGap);
    const start = (index % perRow) * (slip.width + slipGap);
    return { kind: 'slip', top, bottom: top + slip.height, start, month, group, sign, index };
  });
}

/** What lies between two heights. */
export const itemsBetween = ({ months }: ShelfPlaces, top: number, bottom: number) =>
  months
    .filter((month) => month.bottom > top && month.top < bottom)
    .flatMap((month) => month.items())
    .filter((item) => item.bottom > top && item.top < bottom);

/**
 * Undefined when the sign is in none of the months.
 */
export function placeOfSign({ months }: ShelfPlaces, signId: string): SlipPlace | undefined {
  const month = months.find(({ signs }) => signs.some(({ id }) => id === signId));
  return month
    ?.items()
    .find((item): item is SlipPlace => item.kind === 'slip' && item.sign.id === signId);
}
