/*
 * Paints the ground from the horizon down as two bands with a soft shade under them, tinted by the
 * colours of the sky so that it changes with the hour. The reflections of sun and moon go over the
 * upper band, and the bright line of the horizon goes over them. Paper grain comes last and covers
 * both bands. Distances come from the scene's shared heights, so the engraving painted later lies
 * on the right band.
 */
import { clamp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import {
  mixOklab,
  parseHexColor,
  type RgbTriple,
  scaleLightness,
  tripleOf,
  withOpacity,
} from '#ui/color/rgb-triple.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { grainTexturePaint } from '#ui/texture/paper-grain.ts';
import { cachedLinearGradient, radialGlow } from '#ui/texture/shaders.ts';
import {
  belowHorizon,
  groundHeight,
  type SkyLights,
  type SkyScene,
  scaleHeight,
} from './sky-scene.ts';

const horizonLight = parseHexColor('#fff3d6');
const moonlightColors: readonly [dark: Color, light: Color] = [0xffd9dcea, 0xfffffaf0];
const brownShadow: Color = 0xff46341e;

/** The ground up to its lower edge, in the light that falls on it. */
export function paintGround(pen: Pen, scene: SkyScene, lights: SkyLights): void {
  const { width, horizon, palette, frame } = scene;
  const { zenith, upper } = frame.colors;
  const { dark } = palette;
  const { daylight } = lights;
  // On a dark skin the sky's share grows with daylight, here from 0.08 at none to 0.3 at full. On
  // a light skin it stays fixed.
  const far = mixOklab(tripleOf(palette.raised), upper, dark ? 0.22 * daylight + 0.08 : 0.12);
  const near = mixOklab(tripleOf(palette.deep), zenith, dark ? 0.1 * daylight + 0.05 : 0.06);
  const [edge, foot] = [horizon + groundHeight, horizon + scaleHeight];

  const band = (from: number, to: number, colors: readonly [RgbTriple, RgbTriple]) => {
    pen.fillStyle = cachedLinearGradient({ x: 0, y: from }, { x: 0, y: to }, [
      [0, withOpacity(colors[0], 1)],
      [1, withOpacity(colors[1], 1)],
    ]);
    pen.fillRect(0, from, width, to - from);
  };
  band(horizon, edge, [scaleLightness(far, dark ? 0.25 * daylight + 1.05 : 1), near]);
  paintReflections(pen, scene, lights);

  pen.fillStyle = dark
    ? cssColor(withOpacity(mixOklab(upper, horizonLight, 0.4), 0.25 * daylight + 0.22))
    : 'rgb(255 255 255 / 0.7)';
  pen.fillRect(0, horizon, width, 1);

  // Starts from a darker mix of the same two colours, so the edge at groundHeight reads as a step
  // down.
  band(edge, foot, [
    scaleLightness(mixOklab(near, far, 0.5), dark ? 0.95 : 0.9),
    scaleLightness(near, dark ? 0.7 : 0.82),
  ]);
  pen.fillStyle = dark ? 'rgb(255 238 196 / 0.1)' : 'rgb(255 255 255 / 0.65)';
  pen.fillRect(0, edge, width, 0.75);
  pen.fillStyle = cachedLinearGradient({ x: 0, y: foot }, { x: 0, y: horizon + belowHorizon }, [
    [0, dark ? 0x52000000 : atOpacity(brownShadow, 0.12)],
    [1, dark ? 0x00000000 : atOpacity(brownShadow, 0)],
  ]);
  pen.fillRect(0, foot, width, belowHorizon - scaleHeight);
  paintGrain(pen, scene);
}

/** The light of sun or moon lies flat on the ground below them. */
function paintReflections(pen: Pen, scene: SkyScene, lights: SkyLights): void {
  const { width, horizon, palette, frame } = scene;
  const { dark } = palette;
  const { daylight, moonlight, sun, moon } = lights;
  const lay = (x: number, reach: number, flatness: number, color: Color) => {
    pen.save();
    pen.beginPath();
    // Clipped before the pen is squashed, so the limits are in plain units and the glow can't
    // spill over the horizon or the ground's edge.
    pen.rect(0, horizon, width, groundHeight);
    pen.clip();
    pen.translate(0, horizon);
    // Turns the round glow into a flat ellipse whose centre lies on the horizon.
    pen.scale(1, flatness);
    pen.fillStyle = radialGlow({ x, y: 0 }, reach * width, [color, atOpacity(color, 0)], {
      focalRadius: 6,
    });
    // The height is divided by flatness because the scale shrinks it again: at 0.2 it is made five
    // times as tall to end at groundHeight.
    pen.fillRect(0, 0, width, groundHeight / flatness);
    pen.restore();
  };
  if (daylight > 0.02)
    lay(sun.x, 0.7, 0.18, withOpacity(frame.colors.glowColor, (dark ? 0.1 : 0.16) * daylight));
  // The moon's reflection waits until the sun is at or below the horizon, however bright the
  // moonlight is said to be before.
  if (sun.altitude <= 0 && moonlight > 0.02) {
    const color = moonlightColors[dark ? 0 : 1];
    lay(moon.x, 0.8, 0.2, atOpacity(color, (dark ? 0.09 : 0.12) * clamp(moonlight, 0, 1)));
  }
}

function paintGrain(pen: Pen, { width, horizon, palette, pixelRatio }: SkyScene): void {
  const grain = grainTexturePaint({ dark: palette.dark, opacity: 0.05, pixelRatio });
  // Without a grain the ground is left plain for this frame.
  if (!grain) return;
  pen.save();
  // Opacity and blend mode would otherwise stay on the pen for whatever is painted next; restore
  // takes them back.
  pen.globalAlpha = grain.opacity;
  pen.globalCompositeOperation = grain.blend;
  pen.fillStyle = grain.pattern;
  pen.fillRect(0, horizon, width, scaleHeight);
  pen.restore();
}
