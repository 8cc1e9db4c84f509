import { clamp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { grainTexturePaint } from '#ui/texture/paper-grain.ts';
import { innerRadiusStops } from './dial-ambient.ts';
import { type PlatePlace, platePlaceIn, radialStyle } from './plate-look.ts';
import { plateUnits } from './plate-rings.ts';
import type { DialLight, SkinLightPreset } from './scene-lighting.ts';

const black: Color = 0xff000000;

export interface PlateLightingInput {
  readonly light: DialLight | undefined;
  readonly preset: SkinLightPreset;
  readonly pixelRatio: number;
}

/** What makes the bronze look lit, laid over the finished plate: its light, and its grain. */
export function paintPlateLighting(pen: Pen, size: Size, input: PlateLightingInput): void {
  if (Math.min(size.width, size.height) <= 0) return;
  paintPlateLight(pen, size, input);
  paintPlateGrain(pen, size, input);
}

function insideRim(pen: Pen, { centre, unit }: PlatePlace, paint: () => void): void {
  pen.save();
  pen.beginPath();
  pen.arc(centre.x, centre.y, 491 * unit, 0, 2 * Math.PI);
  pen.clip();
  paint();
  pen.restore();
}

export function paintPlateLight(pen: Pen, size: Size, { light, preset }: PlateLightingInput): void {
  if (!light?.lightLayer) return;
  const place = platePlaceIn(size);
  insideRim(pen, place, () => paintLight(pen, place, light, preset.dark));
}

export function paintPlateGrain(
  pen: Pen,
  size: Size,
  { preset: { dark, grain: opacity }, pixelRatio }: PlateLightingInput,
): void {
  const grain = grainTexturePaint(pen, { dark, opacity, pixelRatio });
  if (!grain) return;
  insideRim(pen, platePlaceIn(size), () => {
    pen.globalCompositeOperation = grain.blend;
    pen.globalAlpha *= grain.opacity;
    pen.fillStyle = grain.pattern;
    pen.fillRect(0, 0, size.width, size.height);
  });
}

type Blend = 'screen' | 'source-over' | 'soft-light';

function paintLight(pen: Pen, place: PlatePlace, light: DialLight, dark: boolean): void {
  const { centre, unit } = place;
  const radius = plateUnits * unit;
  const towards = (distance: number) => ({
    x: centre.x + Math.sin(light.angle) * distance * radius,
    y: centre.y - Math.cos(light.angle) * distance * radius,
  });
  const glow = (
    at: { x: number; y: number },
    [inner, outer]: readonly [number, number],
    stops: readonly (readonly [number, Color])[],
    blends: readonly Blend[],
  ) => {
    pen.fillStyle = radialStyle(pen, at, outer, innerRadiusStops(stops, inner, outer));
    for (const blend of blends) {
      pen.globalCompositeOperation = blend;
      pen.fillRect(at.x - outer, at.y - outer, 2 * outer, 2 * outer);
    }
  };

  if (light.rim > 0.003 && dark) {
    const from = centre.y - radius;
    const to = centre.y - 0.55 * radius;
    const band = pen.createLinearGradient(0, from, 0, to);
    for (const [stop, share] of [
      [0, 1],
      [0.5, 0.35],
      [1, 0],
    ] as const)
      band.addColorStop(stop, cssColor(atOpacity(light.rimColour, light.rim * share)));
    pen.globalCompositeOperation = 'screen';
    pen.fillStyle = band;
    pen.fillRect(centre.x - radius, from, 2 * radius, to - from + 2);
  }
  if (light.sunGlow > 0.002) {
    const { sunColour, sunGlow } = light;
    glow(
      towards(0.7),
      [0.05 * radius, 0.95 * radius],
      [
        [0, atOpacity(sunColour, sunGlow)],
        [0.5, atOpacity(sunColour, 0.4 * sunGlow)],
        [1, atOpacity(sunColour, 0)],
      ],
      dark ? ['screen'] : ['soft-light', 'screen'],
    );
  }
  if (light.shade > 0.002) {
    glow(
      towards(-0.7),
      [0.1 * radius, radius],
      [
        [0, atOpacity(black, light.shade)],
        [1, atOpacity(black, 0)],
      ],
      // Black multiplied is black laid over, which phones do faster.
      ['source-over'],
    );
  }
  if (light.spark > 0.002) {
    const opacity = clamp(light.spark, 0, 1);
    glow(
      towards(0.84),
      [2, 0.36 * radius],
      [
        [0, atOpacity(light.sparkColour, opacity)],
        [1, atOpacity(light.sparkColour, 0)],
      ],
      ['screen'],
    );
  }
}
