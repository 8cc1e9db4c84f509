import { cssColor } from '#ui/color/color.ts';
import { mixOklab, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import type { SkyBox } from '../dial/dial-layout.ts';

type SkyPlace = Pick<SkyBox, 'left' | 'top' | 'width' | 'height'>;

const sideRoom = 36;
/** It begins behind the card of the sky. */
const behind = 130;
const glowHeight = 480;
const fadeHeight = 144;
const middle = 134.4;
const radiusY = 249.6;
const radiusShare = 0.62;

/** Where the glow of a sky is to be seen; where its sides are in sight, it fades out in full. */
export function glowArea(
  { left, top, width, height }: SkyPlace,
  { isWhole }: { readonly isWhole: boolean },
) {
  const lit = width + 2 * sideRoom;
  const more = isWhole ? (radiusShare - 0.5) * lit : 0;
  return {
    left: left - sideRoom - more,
    top: top + height - behind,
    width: lit + 2 * more,
    height: glowHeight,
  };
}

/** The light of the hour around the foot of its sky. */
export function paintSkyLight(
  pen: Pen,
  { glow, glowColor }: BirthDialFrame,
  { left, top, width, height }: SkyPlace,
): void {
  if (glow <= 0) return;
  const radius = (width + 2 * sideRoom) * radiusShare;
  const light = pen.createRadialGradient(0, 0, 0, 0, 0, radius);
  light.addColorStop(0, cssColor(withOpacity(mixOklab(glowColor, white, 0.15), glow)));
  light.addColorStop(1, cssColor(withOpacity(glowColor, 0)));
  pen.save();
  pen.translate(left + width / 2, top + height - behind + middle);
  pen.scale(1, radiusY / radius);
  pen.fillStyle = light;
  pen.fillRect(-radius, -radius, 2 * radius, 2 * radius);
  pen.restore();
}

/** The same light, spilling out below the sky alone. It needs a sheet of its own. */
export function paintSkyGlow(pen: Pen, frame: BirthDialFrame, sky: SkyPlace): void {
  if (frame.glow <= 0) return;
  paintSkyLight(pen, frame, sky);
  const area = glowArea(sky, { isWhole: true });
  const fade = pen.createLinearGradient(0, area.top, 0, area.top + fadeHeight);
  fade.addColorStop(0, 'transparent');
  fade.addColorStop(1, 'black');
  pen.save();
  pen.globalCompositeOperation = 'destination-in';
  pen.fillStyle = fade;
  pen.fillRect(area.left, area.top, area.width, area.height);
  pen.restore();
}
