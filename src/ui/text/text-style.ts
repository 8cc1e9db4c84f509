import type { CSSProperties } from 'react';
import { type Color, cssColor } from '../color/color.ts';

/** What is left out is inherited. Sizes and spacings are in logical pixels. */
export interface TextStyle {
  readonly color?: Color;
  readonly family?: string;
  readonly fallback?: readonly string[];
  readonly size?: number;
  readonly weight?: number;
  readonly letterSpacing?: number;
  readonly wordSpacing?: number;
  /** The line's height as a multiple of the size. */
  readonly height?: number;
  /** OpenType features, by their four letters. */
  readonly features?: readonly string[];
}

const generic = new Set(['serif', 'sans-serif']);
const quoted = (family: string): string => (generic.has(family) ? family : `"${family}"`);

/** Font families as CSS lists them. */
export const familyList = (families: readonly string[]): string => families.map(quoted).join(', ');

/** The family of plain text, which the page sets after the user's choice of body font. */
const bodyFamily = 'var(--body-font)';

function familiesOf({ family, fallback }: TextStyle): string | undefined {
  if (!family && !fallback) return undefined;
  return [family ? quoted(family) : bodyFamily, ...(fallback ?? []).map(quoted)].join(', ');
}

/** In units of the root's text size, so that text follows the size that the user has set. */
export const inTextUnits = (pixels: number): string => `${pixels / 16}rem`;

export function cssOf(style: TextStyle): CSSProperties {
  const { color, size, weight, letterSpacing, wordSpacing, height, features } = style;
  return {
    ...(color !== undefined && { color: cssColor(color) }),
    ...((style.family || style.fallback) && { fontFamily: familiesOf(style) }),
    ...(size !== undefined && { fontSize: inTextUnits(size) }),
    ...(weight !== undefined && { fontWeight: weight }),
    ...(letterSpacing !== undefined && { letterSpacing: inTextUnits(letterSpacing) }),
    ...(wordSpacing !== undefined && { wordSpacing: inTextUnits(wordSpacing) }),
    ...(height !== undefined && { lineHeight: height }),
    ...(features && { fontFeatureSettings: features.map((tag) => `"${tag}"`).join(', ') }),
  };
}

/** What a canvas writes plain text in, since it can't read the page's properties. */
export const plainFamilies = { body: quoted('Inter'), all: quoted('Inter') };

/** The value of a canvas's `font`. Its letter spacing is set beside it. */
export function canvasFontOf(style: TextStyle): string {
  const families = familiesOf(style)?.replace(bodyFamily, plainFamilies.body);
  return `${style.weight ?? 400} ${style.size ?? 14}px ${families ?? plainFamilies.all}, sans-serif`;
}

type TextPen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** Works a style out once, for who sets it on a pen again and again. */
export function penStyler(style: TextStyle): (context: TextPen) => void {
  const font = canvasFontOf(style);
  const letterSpacing = `${style.letterSpacing ?? 0}px`;
  const wordSpacing = `${style.wordSpacing ?? 0}px`;
  const color = style.color === undefined ? undefined : cssColor(style.color);
  return (context) => {
    context.font = font;
    context.letterSpacing = letterSpacing;
    context.wordSpacing = wordSpacing;
    if (color !== undefined) context.fillStyle = color;
  };
}

/** Sets everything about the pen that a style knows. */
export const applyTextStyle = (context: TextPen, style: TextStyle): void =>
  penStyler(style)(context);
