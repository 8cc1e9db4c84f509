/*
 * Paints a moon as a full dark disc with the lit part over it and, where one is given, an outline
 * around both. The colours come from the caller, and moonColorsOn picks a set that shows up on a
 * light skin.
 */
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { moonLitPath } from '#ui/sky/moon.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillDot } from './paint-shapes.ts';

interface MoonColors {
  readonly dark: Color;
  readonly lit: Color;
  readonly outline?: Color;
}

interface MoonDisc extends MoonColors {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly elongationDegrees: number;
}

/** On light paper its shadow is dark, and a fine line holds the part that is as light as the paper. */
export const moonColorsOn = (skin: Skin, onDark: MoonColors): MoonColors =>
  isLightSkin(skin)
    ? { dark: atOpacity(skin.ink, 0.62), lit: skin.raised, outline: atOpacity(skin.ink, 0.62) }
    : onDark;

export function paintMoonDisc(pen: Pen, moon: MoonDisc): void {
  const { x, y, radius, elongationDegrees, dark, lit, outline } = moon;
  // Must come first: the lit shape covers only its own part, and what is left of this disc is the
  // shadow.
  fillDot(pen, x, y, radius, dark);
  pen.fillStyle = cssColor(lit);
  // The phase is a fraction of a full turn: 90° gives 0.25 and 180° gives 0.5.
  pen.fill(moonLitPath({ x, y, radius, phase: elongationDegrees / 360 }));
  if (outline === undefined) return;
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.lineWidth = 0.8;
  pen.strokeStyle = cssColor(outline);
  pen.stroke();
}
