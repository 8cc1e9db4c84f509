/*
 * Gathers a circle, 32 ticks and a square into one path per look, then strokes them while the pen
 * is still scaled and centred.
 */
import { atOpacity } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { PathsByLook, xOn, yOn } from './ring-drawing.ts';

/** Round heaven around square earth: the emblem of the atlas. */
export function paintRingDialIcon(pen: Pen, { width }: Size, { accent }: Skin): void {
  // The box counts 56 units across, so strokes divide by the scale to stay 1.2 wide: at width 112,
  // 0.6 × 2.
  const unit = width / 56;
  const line = 1.2 / unit;
  pen.save();
  pen.scale(unit, unit);
  pen.translate(28, 28);
  const paths = new PathsByLook();
  const circle = paths.line(atOpacity(accent, 0.8), line);
  circle.moveTo(26, 0);
  circle.arc(0, 0, 26, 0, 2 * Math.PI);
  for (let tick = 0; tick < 32; tick++) {
    const angle = 11.25 * tick;
    const path = paths.line(atOpacity(accent, tick % 4 === 0 ? 0.9 : 0.45), line);
    path.moveTo(xOn(21, angle), yOn(21, angle));
    path.lineTo(xOn(24.5, angle), yOn(24.5, angle));
  }
  // Its corners reach about 14.8 units out, clear of the ticks, which begin at 21.
  paths.line(atOpacity(accent, 0.75), line).rect(-10.5, -10.5, 21, 21);
  paths.draw(pen);
  pen.restore();
}
