/*
 * Paints the pin as two triangles that share the edge from tip to front, then draws that edge as a
 * thin line. The light is split between the faces, and each share becomes a colour between three
 * tones of the palette.
 */
import { clamp } from '#base/numbers.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import { mixOklab, tripleOf, withOpacity } from '#ui/color/rgb-triple.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedLinearGradient } from '#ui/texture/shaders.ts';
import type { DialPoint } from './dial-gesture.ts';

/** A side of the pin that has so much of the light. */
function pinShade(palette: SkinScenePalette, share: number, light: number) {
  const least = palette.dark ? 0.32 : 0.45;
  // Light under 0.35 counts as 0.35, so the faces still differ in the dark. In a light palette
  // share 0 gives 0.45 and share 1 in full light gives 1, the highlight.
  const shade = least + (1 - least) * share * Math.max(light, 0.35);
  const [low, middle, high] = [palette.midAccent, palette.accent, palette.highlight].map(tripleOf);
  return shade < 0.5 ? mixOklab(low!, middle!, 2 * shade) : mixOklab(middle!, high!, 2 * shade - 1);
}

interface GnomonPin {
  readonly tip: DialPoint;
  readonly front: DialPoint;
  readonly left: DialPoint;
  readonly right: DialPoint;
  /** -1 with the light from the left, 1 from the right. */
  readonly litSide: number;
  readonly light: number;
}

/** The pin in the middle of the plate, two faces and the edge between them. */
export function paintGnomonPin(pen: Pen, palette: SkinScenePalette, pin: GnomonPin): void {
  const { tip, front, left, right, litSide, light } = pin;
  // With no light both faces get 0.5; full light from the left gives 1 and 0.
  const onLeft = clamp(0.5 - litSide * 0.5 * light, 0, 1);
  const face = (side: DialPoint, share: number) => {
    const shade = (of: number) => withOpacity(pinShade(palette, of, light), 1);
    pen.fillStyle = cachedLinearGradient(tip, { x: side.x, y: front.y }, [
      [0, shade(Math.min(1, share + 0.15))],
      [1, shade(share * 0.85)],
    ]);
    pen.beginPath();
    pen.moveTo(tip.x, tip.y);
    pen.lineTo(side.x, side.y);
    pen.lineTo(front.x, front.y);
    pen.fill();
  };
  face(left, onLeft);
  face(right, 1 - onLeft);
  pen.strokeStyle = cssColor(atOpacity(palette.highlight, palette.dark ? 0.55 : 0.5));
  pen.lineWidth = 0.5;
  pen.beginPath();
  // One unit is left free at either end, inside the tip and foot.
  pen.moveTo(tip.x, tip.y + 1);
  pen.lineTo(front.x, front.y - 1);
  pen.stroke();
}
