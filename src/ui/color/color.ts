/*
 * Packs, unpacks and blends colours held as single numbers, and writes them as CSS. Bit operations
 * in JavaScript give signed 32-bit results, so the functions that build a colour end with an
 * unsigned shift.
 */
import { clamp } from '#base/numbers.ts';

/** An sRGB colour as 0xAARRGGBB. */
export type Color = number;

export const alphaOf = (color: Color): number => (color >>> 24) / 255;
export const redOf = (color: Color): number => (color >>> 16) & 0xff;
export const greenOf = (color: Color): number => (color >>> 8) & 0xff;
export const blueOf = (color: Color): number => color & 0xff;

function colorOf(red: number, green: number, blue: number, alpha = 1): Color {
  const byte = (value: number) => clamp(Math.round(value), 0, 255);
  // An alpha of 128 or more sets the sign bit; without the last shift the colour would be negative
  // and unequal to its literal.
  return ((byte(alpha * 255) << 24) | (byte(red) << 16) | (byte(green) << 8) | byte(blue)) >>> 0;
}

/** The colour with its opacity replaced, not multiplied. */
export function atOpacity(color: Color, opacity: number): Color {
  return ((clamp(Math.round(opacity * 255), 0, 255) << 24) | (color & 0xffffff)) >>> 0;
}

/** Straight interpolation of all four channels, as skins cross-fade. */
export function mixColors(from: Color, to: Color, share: number): Color {
  // The ends are returned untouched, which also bounds the share. Halfway from 0xFF000000 to
  // 0xFFFFFFFF, 127.5 rounds to 0xFF808080.
  if (share <= 0 || from === to) return from;
  if (share >= 1) return to;
  const between = (read: (color: Color) => number) => read(from) + (read(to) - read(from)) * share;
  return colorOf(between(redOf), between(greenOf), between(blueOf), between(alphaOf));
}

export function cssColor(color: Color): string {
  // Padding keeps the leading zeros of faint colours. CSS wants alpha last: 0x80112233 becomes
  // #11223380.
  const digits = (color >>> 0).toString(16).padStart(8, '0');
  return digits.startsWith('ff')
    ? `#${digits.slice(2)}`
    : `#${digits.slice(2)}${digits.slice(0, 2)}`;
}

const linear = (channel: number): number => {
  const share = channel / 255;
  return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
};

/** From 0 for black to 1 for white, as contrast is reckoned. */
export function luminanceOf(red: number, green: number, blue: number): number {
  return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
}

export function colorLuminance(color: Color): number {
  return luminanceOf(redOf(color), greenOf(color), blueOf(color));
}
