/*
 * Works out the margins, gap and widths of two columns side by side. An upright fold decides alone
 * where they part; otherwise the kind of content proposes widths, which are then limited to the
 * room there is. Widths never fall below zero, however narrow the page.
 */
import {
  bodyRect,
  type DeviceLayout,
  hasUprightFold,
  paneDividerX,
  paneGap,
  windowSizeClassOf,
} from './device-layout.ts';

export type ContentKind = 'list' | 'object' | 'reading';

/** The two columns of a wide page. */
export interface ContentLayoutMetrics {
  readonly kind: ContentKind;
  readonly axis: 'horizontal';
  readonly margin: number;
  readonly gap: number;
  readonly leading: number;
  readonly primaryWidth: number;
  readonly secondaryWidth: number;
}

type Columns = readonly [primary: number, secondary: number];

function wantedColumns(kind: ContentKind, usable: number, gap: number): Columns {
  const narrow = usable < 900;
  switch (kind) {
    case 'list': {
      // A usable 1000 with a gap of 32 gives 550 and 418; at 1200 the second would get 508, so it
      // stops at 480 and the first takes 688.
      const primary = Math.round(usable * 0.55);
      const secondary = usable - primary - gap;
      return secondary > 480 ? [usable - gap - 480, 480] : [primary, secondary];
    }
    case 'object': {
      // On a phone that lies on its side both get as much.
      const primary = Math.min(narrow ? 320 : 360, (usable - gap) / 2);
      return [primary, usable - primary - gap];
    }
    case 'reading': {
      const primary = narrow ? 280 : 320;
      return [primary, Math.min(600, usable - primary - gap)];
    }
  }
}

/** The page begins beside the rail, unless told where in the window it does. */
export function contentLayoutMetrics(
  kind: ContentKind,
  layout: DeviceLayout,
  width: number,
  left = bodyRect(layout).left,
): ContentLayoutMetrics {
  const margin = windowSizeClassOf(layout) === 'large' ? 40 : 32;
  const gap = Math.max(32, paneGap(layout));
  const shared = { kind, axis: 'horizontal', margin, gap } as const;

  const divider = paneDividerX(layout);
  // The divider is also set without a fold, as the middle of a wide window, so the fold is checked
  // separately.
  if (divider !== undefined && hasUprightFold(layout)) {
    // From window to page coordinates: a divider at 500 and a page from 64 give 436, and the gap
    // is centred there.
    const middle = divider - left;
    return {
      ...shared,
      leading: margin,
      primaryWidth: Math.max(0, middle - gap / 2 - margin),
      secondaryWidth: Math.max(0, width - margin - middle - gap / 2),
    };
  }

  const usable = Math.max(0, width - 2 * margin);
  const [primary, secondary] = wantedColumns(kind, usable, gap);
  // When the room is scarce the first column keeps what it can: reading in 200 with a gap of 32
  // gives 168 and 0.
  const primaryWidth = Math.max(0, Math.min(primary, usable - gap));
  const secondaryWidth = Math.max(0, secondary);
  return {
    ...shared,
    leading: margin + (usable - primaryWidth - gap - secondaryWidth) / 2,
    primaryWidth,
    secondaryWidth,
  };
}
