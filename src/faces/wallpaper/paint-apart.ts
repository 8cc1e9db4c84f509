import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture } from '#ui/texture/picture-host.ts';

/** Paints on a sheet of its own, so that what is wiped away there leaves the picture whole. */
export function paintApart(
  pen: Pen,
  size: Size,
  sharpness: number,
  paint: (pen: Pen) => void,
): void {
  const sheet = drawPicture(size, sharpness, paint);
  pen.drawImage(sheet, 0, 0, sheet.width / sharpness, sheet.height / sharpness);
  sheet.close();
}
