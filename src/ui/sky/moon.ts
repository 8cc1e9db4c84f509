import { atOpacity, type Color, cssColor } from '../color/color.ts';
import { mixOklab, tripleOf, withOpacity } from '../color/rgb-triple.ts';
import type { Pen } from '../text/text-layout.ts';
import { radialGlow } from '../texture/shaders.ts';
import { fillSoftDisc } from '../texture/soft-shapes.ts';

interface MoonPlace {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  /** The share of its month: 0 new, 0.5 full. */
  readonly phase: number;
}

export interface MoonLook extends MoonPlace {
  /** For a dark palette. */
  readonly dark: boolean;
  /** How far the night has come: halo and rim grow with it. */
  readonly glow: number;
  readonly opacity?: number;
  /** Small blurs are as wide as the screen is sharp. */
  readonly pixelRatio?: number;
}

const top = -Math.PI / 2;
const haloColour: Color = 0xfff0dfae;
const shadeColour: Color = 0xffc9b994;
const craterColour: Color = 0xff827660;

/** Places and sizes in radii of the moon. */
const craters = [
  [-0.22, -0.18, 0.3],
  [0.2, 0.12, 0.2],
  [-0.02, 0.36, 0.14],
] as const;

/** The lit part: right of the terminator while it grows, left of it while it wanes. */
export function moonLitPath({ x, y, radius, phase }: MoonPlace): Path2D {
  const angle = 2 * Math.PI * phase;
  const bulge = Math.cos(angle);
  const waning = angle > Math.PI;
  const path = new Path2D();
  path.arc(x, y, radius, top, -top, waning);
  const width = radius * Math.abs(bulge);
  // Back up along the terminator, which bends away from the light until half the disc is lit.
  if (width < 0.001) path.lineTo(x, y - radius);
  else path.ellipse(x, y, width, radius, 0, -top, top, waning === bulge < 0);
  path.closePath();
  return path;
}

export function paintMoon(pen: Pen, look: MoonLook): void {
  const { x, y, radius, phase, dark, glow, opacity = 1, pixelRatio = 3 } = look;
  if (opacity <= 0.002) return;
  const disc: Color = dark ? 0xffece6d6 : 0xfffffaf0;
  const circle = (of: number) => {
    pen.beginPath();
    pen.arc(x, y, of, 0, 2 * Math.PI);
  };
  const isNight = glow > 0.05;

  pen.save();
  if (isNight) {
    const fullness = Math.max(0, Math.sin(Math.PI * phase));
    const strength = glow * 0.1 * (0.75 * fullness + 0.25) * opacity;
    const colours = [atOpacity(haloColour, strength), atOpacity(haloColour, 0)] as const;
    pen.fillStyle = radialGlow({ x, y }, 3.2 * radius, colours, { focalRadius: 0.8 * radius });
    pen.fillRect(x - 4 * radius, y - 4 * radius, 8 * radius, 8 * radius);
  }
  circle(radius);
  pen.fillStyle = cssColor(atOpacity(disc, (0.05 * glow + 0.07) * opacity));
  pen.fill();

  const lit = moonLitPath(look);
  const shaded = withOpacity(mixOklab(tripleOf(disc), tripleOf(shadeColour), 0.45), opacity);
  pen.fillStyle = radialGlow({ x, y }, 1.05 * radius, [atOpacity(disc, opacity), shaded], {
    focus: { x: x - 0.3 * radius, y: y - 0.35 * radius },
    focalRadius: 0.1 * radius,
  });
  pen.fill(lit);

  pen.save();
  pen.clip(lit);
  for (const [left, down, size] of craters) {
    const middle = { x: x + left * radius, y: y + down * radius };
    const colour = atOpacity(craterColour, 0.09 * opacity);
    fillSoftDisc(pen, middle, size * radius, 1.6 / pixelRatio, colour);
  }
  pen.restore();

  if (isNight) {
    circle(radius - 0.5);
    pen.lineWidth = 1;
    pen.strokeStyle = cssColor(atOpacity(dark ? 0xffc8a86a : 0xff8a6a3a, glow * 0.35 * opacity));
    pen.stroke();
  }
  pen.restore();
}
