import { clamp } from '#base/numbers.ts';
import type { Edges, Size } from '#ui/layout/device-layout.ts';
import type { PixelSize } from '../wallpaper/wallpaper-request.ts';

/** What is saved, for any phone. */
export const exportSize: PixelSize = { width: 1440, height: 3200 };

/** Every picture has the shape of the one that is saved. */
export const pictureSizeOf = (width: number): PixelSize => ({
  width,
  height: Math.round((width * exportSize.height) / exportSize.width),
});

const widthToHeight = ({ width, height }: Size): number => (width === 0 ? 0 : height / width);

/** How high a phone is for its width: as the window, where that is a phone's. */
export function deviceAspect(window: Size): number {
  const aspect = widthToHeight(window);
  return aspect >= 1.7 && aspect <= 2.4 ? aspect : 13 / 6;
}

const margins = 32;
const gap = 12;
/** The bar, the button and what parts them. */
const fixedHeight = 152;

/** How wide each of two phones may be, so that the controls below them are seen, too. */
export function previewFrameWidth(page: Size, padding: Edges, controlsHeight: number): number {
  const byWidth = (page.width - margins - gap) / 2;
  const room = page.height - padding.top - padding.bottom - fixedHeight - controlsHeight;
  return clamp(Math.min(byWidth, room / deviceAspect(page)), 120, 280);
}
