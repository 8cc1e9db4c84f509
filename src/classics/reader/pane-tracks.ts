import { contentLayoutMetrics } from '#ui/layout/content-metrics.ts';
import { type DeviceLayout, hasUprightFold, windowSizeClassOf } from '#ui/layout/device-layout.ts';

/** Between the margins: the chapter's contents, a gap, and its text. */
type Widths = readonly [margin: number, contents: number, gap: number, text: number];

function widthsIn(width: number, layout: DeviceLayout, isRightToLeft: boolean): Widths {
  if (hasUprightFold(layout)) {
    const isBesideRail = width < layout.size.width;
    const metrics = contentLayoutMetrics('reading', layout, width, isBesideRail ? undefined : 0);
    const { leading, gap, primaryWidth: left, secondaryWidth: right } = metrics;
    // A fold stays where it is, whichever way people read.
    return isRightToLeft ? [leading, right, gap, left] : [leading, left, gap, right];
  }
  const [margin, gap] = windowSizeClassOf(layout) === 'large' ? [32, 24] : [24, 16];
  const usable = Math.max(0, width - 2 * margin);
  const contents = Math.min(usable < 900 ? 208 : 248, Math.max(0, usable - gap));
  return [margin, contents, gap, Math.max(0, usable - contents - gap)];
}

/** The columns of a wide page, as CSS writes them; its text keeps clear of a fold. */
export const paneTracks = (width: number, layout: DeviceLayout, isRightToLeft: boolean): string =>
  widthsIn(width, layout, isRightToLeft)
    .map((track) => `${track}px`)
    .join(' ');
