import { clamp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { mixOklab, tripleOf, withOpacity } from '#ui/color/rgb-triple.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { ShaderCache } from '#ui/texture/shaders.ts';
import type { Point } from './coin-stage.ts';
import { plateUnits } from './plate-rings.ts';
import type { DialLight } from './scene-lighting.ts';

/** The plate's place on a canvas. */
export interface PlatePlace {
  readonly centre: Point;
  /** A 484th of the plate's radius: radii and letters are counted in it. */
  readonly unit: number;
  /** Lines are counted in this. */
  readonly stroke: number;
}

export function platePlaceIn({ width, height }: Size): PlatePlace {
  const side = Math.min(width, height);
  return {
    centre: { x: width / 2, y: height / 2 },
    unit: ((side / 2) * 0.92) / plateUnits,
    stroke: side / 402,
  };
}

/** A skin under a light. */
export interface PlateLook {
  readonly skin: Skin;
  readonly dark: boolean;
  readonly light: DialLight | undefined;
  /** What edges shine in. */
  readonly sheen: Color;
  readonly shading: number;
}

export function plateLookOf(skin: Skin, light: DialLight | undefined): PlateLook {
  const dark = skin.kind !== 'paper';
  return {
    skin,
    dark,
    light,
    sheen: dark ? skin.accentBright : 0xffffffff,
    shading: light?.lit ? light.shading : 0.5,
  };
}

/** A surface that takes on some of the sky. */
export const tinted = ({ light }: PlateLook, colour: Color, share: number): Color =>
  light?.skyTint === undefined
    ? colour
    : withOpacity(mixOklab(tripleOf(colour), tripleOf(light.skyTint), share), 1);

/** From 0 on the far side to 1 towards the light; the angle is the canvas's, from the right. */
export const lightFactor = ({ light }: PlateLook, angle: number): number =>
  light?.lit ? Math.cos(angle - (light.radians - Math.PI / 2)) * 0.5 + 0.5 : 0.5;

/** How strongly a line shines on the far side and towards the light. */
export interface LitLine {
  readonly colour: Color;
  readonly from: number;
  readonly to: number;
  readonly exponent?: number;
}

type Style = string | CanvasGradient;

const conicStops = 24;
const litStyles = new ShaderCache<string, Style>();

/** The style of a line around the plate that follows the light. */
export function litStyle(
  pen: Pen,
  { centre: { x, y } }: PlatePlace,
  { light }: PlateLook,
  { colour, from, to, exponent = 1 }: LitLine,
): Style {
  const shade = (factor: number): string =>
    cssColor(atOpacity(colour, clamp(from + (to - from) * factor ** exponent, 0, 1)));
  if (!light?.lit || !pen.createConicGradient) return shade(0.5);
  return litStyles.get([colour, from, to, exponent, light.radians, x, y].join(), () => {
    const around = pen.createConicGradient(light.radians - Math.PI / 2, x, y);
    for (let stop = 0; stop <= conicStops; stop++) {
      const share = stop / conicStops;
      around.addColorStop(share, shade(Math.cos(2 * Math.PI * share) * 0.5 + 0.5));
    }
    return around;
  });
}

export function strokeCircle(
  pen: Pen,
  { centre, unit, stroke }: PlatePlace,
  radius: number,
  width: number,
  style: string | CanvasGradient | CanvasPattern,
): void {
  pen.beginPath();
  pen.arc(centre.x, centre.y, radius * unit, 0, 2 * Math.PI);
  pen.lineWidth = width * stroke;
  pen.strokeStyle = style;
  pen.stroke();
}

export function fillCircle(
  pen: Pen,
  { x, y }: Point,
  radius: number,
  style: string | CanvasGradient | CanvasPattern,
): void {
  pen.beginPath();
  pen.arc(x, y, Math.max(0, radius), 0, 2 * Math.PI);
  pen.fillStyle = style;
  pen.fill();
}

export interface LitEdge extends LitLine {
  readonly width: number;
}

/** A circle that catches the light on one side. */
export function strokeLitCircle(
  pen: Pen,
  place: PlatePlace,
  look: PlateLook,
  radius: number,
  { width, ...line }: LitEdge,
): void {
  strokeCircle(pen, place, radius, width, litStyle(pen, place, look, line));
}
