/*
 * Paints a fixed set of thin clouds as round gradients stretched sideways. Colour and opacity are
 * worked out once per call from the sky's colours and the depth of night; each cloud then takes
 * its place from the seconds passed and gets a warm underside if the glow is strong enough.
 */
import { clamp, floorMod } from '#base/numbers.ts';
import { mixOklab, white, withOpacity } from '#ui/color/rgb-triple.ts';
import type { SkyColors } from '#ui/skin/sky-colors.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedRadialGradient } from '#ui/texture/shaders.ts';

interface Wisp {
  /** In shares of the sky's height and of its own way. */
  readonly height: number;
  readonly phase: number;
  readonly halfLength: number;
  readonly thickness: number;
  readonly pixelsPerSecond: number;
}

const wisps: readonly Wisp[] = [
  { height: 0.4, phase: 0.18, halfLength: 150, thickness: 5, pixelsPerSecond: 1.6 },
  { height: 0.52, phase: 0.7, halfLength: 210, thickness: 7, pixelsPerSecond: 2.2 },
  { height: 0.63, phase: 0.35, halfLength: 120, thickness: 4, pixelsPerSecond: 2.8 },
  { height: 0.3, phase: 0.92, halfLength: 90, thickness: 3.5, pixelsPerSecond: 1.2 },
];

interface CloudySky {
  readonly colors: SkyColors;
  readonly width: number;
  readonly horizon: number;
  readonly night: number;
  readonly seconds: number;
}

const middle = { x: 0, y: 0 };

/** A few thin clouds that drift, lit from below when the sun is low. */
export function paintCloudWisps(pen: Pen, sky: CloudySky): void {
  const { colors, width, horizon, night, seconds } = sky;
  const { zenith, upper, horizon: warm, glow } = colors;
  const body = mixOklab(mixOklab(zenith, white, 0.38), upper, 0.35);
  const color = mixOklab(body, warm, clamp(1.1 * glow, 0, 0.85));
  const opacity = (0.34 * glow + 0.16) * (1 - 0.65 * night);
  // Zero or less up to a glow of 0.25, which leaves the underside out below; a glow of 0.65 by day
  // gives 0.4 * 0.7 = 0.28.
  const underside = (glow - 0.25) * 0.7 * (1 - night);
  for (const { height, phase, halfLength, thickness, pixelsPerSecond } of wisps) {
    // The way is longer than the sky by a half length at either end. With a width of 300 and a
    // halfLength of 150 it is 600, and the cloud's middle runs from -150 to just under 450 before
    // it wraps.
    const span = width + 2 * halfLength;
    pen.save();
    pen.translate(
      floorMod(phase * span + seconds * pixelsPerSecond, span) - halfLength,
      height * horizon,
    );
    // From here on x counts in stretched units: 150 / 5 makes a circle of radius 7 into an ellipse
    // that reaches 210 sideways and 7 up and down.
    pen.scale(halfLength / thickness, 1);
    pen.fillStyle = cachedRadialGradient(middle, 1.4 * thickness, [
      [0, withOpacity(color, opacity)],
      [0.55, withOpacity(color, 0.45 * opacity)],
      [1, withOpacity(color, 0)],
    ]);
    pen.fillRect(-1.5 * thickness, -1.5 * thickness, 3 * thickness, 3 * thickness);
    if (underside > 0) {
      pen.fillStyle = cachedRadialGradient({ x: 0, y: 0.5 * thickness }, 0.9 * thickness, [
        [0, withOpacity(warm, underside)],
        [1, withOpacity(warm, 0)],
      ]);
      pen.fillRect(-thickness, -0.5 * thickness, 2 * thickness, 2 * thickness);
    }
    pen.restore();
  }
}
