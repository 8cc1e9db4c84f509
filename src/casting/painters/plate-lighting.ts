/*
 * Lays grain and light over a finished plate, within a circle that ends at its rim. The grain
 * depends on the preset and the pixel ratio alone, while the light follows the `DialLight`, so the
 * two can also be painted apart, the grain into a still picture and the light anew each time. The
 * light is a band along the top of dark plates, then three radial glows placed along the light's
 * direction, each described as data by `glowsOf` and drawn by `paintGlow`.
 */
import { clamp } from '#base/numbers.ts';
import { atOpacity, type Color } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { grainTexturePaint } from '#ui/texture/paper-grain.ts';
import { cachedLinearGradient, cachedRadialGradient } from '#ui/texture/shaders.ts';
import type { Point } from './coin-stage.ts';
import { innerRadiusStops } from './dial-ambient.ts';
import { fillCircle, type PlatePlace, platePlaceIn } from './plate-look.ts';
import { plateUnits } from './plate-rings.ts';
import type { DialLight, SkinLightPreset } from './scene-lighting.ts';

const black: Color = 0xff000000;
/** As far out as the rim's own dark line. */
const litRadius = 491;

export interface PlateLightingInput {
  readonly light: DialLight | undefined;
  readonly preset: SkinLightPreset;
  readonly pixelRatio: number;
}

/** What makes the bronze look lit, laid over the finished plate: its light, and its grain. */
export function paintPlateLighting(pen: Pen, size: Size, input: PlateLightingInput): void {
  // The two painters below don't check the size themselves; whoever calls them directly must pass
  // one above 0.
  if (Math.min(size.width, size.height) <= 0) return;
  paintPlateLight(pen, size, input);
  paintPlateGrain(pen, size, input);
}

export function paintPlateGrain(
  pen: Pen,
  size: Size,
  { preset: { dark, grain: opacity }, pixelRatio }: PlateLightingInput,
): void {
  const grain = grainTexturePaint({ dark, opacity, pixelRatio });
  if (!grain) return;
  const { centre, unit } = platePlaceIn(size);
  pen.save();
  pen.globalCompositeOperation = grain.blend;
  // Multiplied, not set, so that a plate being faded by its caller fades together with its grain.
  pen.globalAlpha *= grain.opacity;
  fillCircle(pen, centre, litRadius * unit, grain.pattern);
  pen.restore();
}

export function paintPlateLight(pen: Pen, size: Size, { light, preset }: PlateLightingInput): void {
  if (!light?.lit) return;
  const place = platePlaceIn(size);
  if (preset.dark) paintTopBand(pen, place, light);
  // The plate's radius in canvas units, from which the glows take their distances and sizes.
  const radius = plateUnits * place.unit;
  for (const glow of glowsOf(light, preset.dark, radius)) paintGlow(pen, place, light, glow);
}

interface Glow {
  readonly strength: number;
  readonly colour: Color;
  /** From the plate's middle, towards the light. */
  readonly distance: number;
  /**
   * Up to `inner` the glow has its first colour in full; at `outer` it has faded to nothing.
   */
  readonly inner: number;
  readonly outer: number;
  /** Stops with their share of the strength. */
  readonly fading: readonly (readonly [stop: number, share: number])[];
  /**
   * The glow is filled once for each of these, in this order, so two entries lay it on twice.
   */
  readonly blends: readonly ('screen' | 'source-over' | 'soft-light')[];
}

/** A broad highlight, the shade across from it, and a small bright spot by the rim. */
const glowsOf = (light: DialLight, dark: boolean, radius: number): readonly Glow[] => [
  {
    strength: light.sunGlow,
    colour: light.sunColour,
    distance: 0.7 * radius,
    inner: 0.05 * radius,
    outer: 0.95 * radius,
    fading: [
      [0, 1],
      [0.5, 0.4],
      [1, 0],
    ],
    blends: dark ? ['screen'] : ['soft-light', 'screen'],
  },
  {
    strength: light.shade,
    colour: black,
    distance: -0.7 * radius,
    inner: 0.1 * radius,
    outer: radius,
    fading: [
      [0, 1],
      [1, 0],
    ],
    // Black multiplied is black laid over, which phones do faster.
    blends: ['source-over'],
  },
  {
    strength: clamp(light.spark, 0, 1),
    colour: light.sparkColour,
    distance: 0.84 * radius,
    inner: 2,
    outer: 0.36 * radius,
    fading: [
      [0, 1],
      [1, 0],
    ],
    blends: ['screen'],
  },
];

function paintGlow(pen: Pen, place: PlatePlace, { radians }: DialLight, glow: Glow): void {
  const { strength, colour, distance, inner, outer, fading, blends } = glow;
  if (strength <= 0.002) return;
  const { centre, unit } = place;
  // The angle runs clockwise from the top: 0 lies straight above the middle, a quarter turn to the
  // right. A negative distance lands on the opposite side, which is how the shade comes to face
  // the light.
  const at: Point = {
    x: centre.x + Math.sin(radians) * distance,
    y: centre.y - Math.cos(radians) * distance,
  };
  // A strength of 0.5 with shares 1, 0.4 and 0 gives opacities 0.5, 0.2 and 0.
  const stops = fading.map(([stop, share]) => [stop, atOpacity(colour, share * strength)] as const);
  const light = cachedRadialGradient(at, outer, innerRadiusStops(stops, inner, outer));
  pen.save();
  // Nothing is left of it further out, so nothing needs to be filled there.
  pen.beginPath();
  pen.rect(at.x - outer, at.y - outer, 2 * outer, 2 * outer);
  pen.clip();
  for (const blend of blends) {
    pen.globalCompositeOperation = blend;
    // Fills the plate's circle, not the glow's own: the spark reaches 0.84 + 0.36 = 1.2 radii out
    // and would otherwise spill onto the ground.
    fillCircle(pen, centre, litRadius * unit, light);
  }
  pen.restore();
}

/** The sky above glows along the top of dark plates. */
function paintTopBand(pen: Pen, { centre, unit }: PlatePlace, { rim, rimColour }: DialLight): void {
  if (rim <= 0.003) return;
  const radius = plateUnits * unit;
  // From the plate's upper edge down to 0.55 radii above the middle, so the band is 0.45 radii
  // high.
  const [from, to] = [centre.y - radius, centre.y - 0.55 * radius];
  const band = cachedLinearGradient({ x: 0, y: from }, { x: 0, y: to }, [
    [0, atOpacity(rimColour, rim)],
    [0.5, atOpacity(rimColour, 0.35 * rim)],
    [1, atOpacity(rimColour, 0)],
  ]);
  pen.save();
  pen.beginPath();
  // Below the band the gradient is transparent, so the clip spares filling the rest of the plate.
  pen.rect(centre.x - radius, from, 2 * radius, to - from);
  pen.clip();
  pen.globalCompositeOperation = 'screen';
  fillCircle(pen, centre, litRadius * unit, band);
  pen.restore();
}
