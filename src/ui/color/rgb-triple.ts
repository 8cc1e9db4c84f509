/*
 * Works on colours with fractional channels, mostly by way of Oklab, where equal steps look about
 * equally large. Hex text or a packed colour becomes a triple, is mixed or scaled there, and goes
 * back to a packed colour only at the end, so rounding doesn't pile up. The sky text choice at the
 * end joins these parts: it mixes a ground and compares two inks on it.
 */
import { clamp } from '#base/numbers.ts';
import { blueOf, type Color, greenOf, luminanceOf, redOf } from './color.ts';

/** Channels from 0 to 255, kept with their fractions while a colour is worked on. */
export interface RgbTriple {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
}

/** Lightness, green to red, blue to yellow. */
export type Oklab = readonly [lightness: number, a: number, b: number];

/**
 * Takes three or six digits, with or without the hash; abc is read as aabbcc. Digits after the
 * sixth are ignored, and a missing or wrong pair throws.
 */
export function parseHexColor(text: string): RgbTriple {
  const bare = text.replaceAll('#', '');
  const digits = bare.length === 3 ? [...bare].map((digit) => digit + digit).join('') : bare;
  const channel = (start: number) => {
    const pair = digits.slice(start, start + 2);
    if (!/^[0-9a-f]{2}$/i.test(pair)) throw new RangeError(`not a colour: ${text}`);
    return Number.parseInt(pair, 16);
  };
  return { red: channel(0), green: channel(2), blue: channel(4) };
}

export function tripleOf(color: Color): RgbTriple {
  return { red: redOf(color), green: greenOf(color), blue: blueOf(color) };
}

/** Cuts fractions off instead of rounding them: saved pictures depend on it. */
export function withOpacity(triple: RgbTriple, opacity: number): Color {
  // A channel of 127.9 becomes 127, while alpha is rounded: an opacity of 0.5 gives 128.
  const byte = (channel: number) => clamp(Math.trunc(channel), 0, 255);
  const alpha = Math.round(clamp(opacity, 0, 1) * 255);
  return (
    ((alpha << 24) | (byte(triple.red) << 16) | (byte(triple.green) << 8) | byte(triple.blue)) >>> 0
  );
}

const decode = (channel: number): number => {
  const share = channel / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
};

/**
 * Mixing or lightening can leave the sRGB range, so the result is cut to it. Negative values take
 * the straight branch, since a fractional power of them would be NaN.
 */
const encode = (value: number): number =>
  clamp(255 * (value <= 0.0031308 ? 12.92 * value : 1.055 * value ** (1 / 2.4) - 0.055), 0, 255);

export function toOklab({ red, green, blue }: RgbTriple): Oklab {
  const r = decode(red);
  const g = decode(green);
  const b = decode(blue);
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ];
}

/**
 * Undoes toOklab step by step, cubing where that takes cube roots.
 */
function oklabToRgb([lightness, a, b]: Oklab): RgbTriple {
  const l = (lightness + 0.3963377774 * a + 0.2158037573 * b) ** 3;
  const m = (lightness - 0.1055613458 * a - 0.0638541728 * b) ** 3;
  const s = (lightness - 0.0894841775 * a - 1.291485548 * b) ** 3;
  return {
    red: encode(4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s),
    green: encode(-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s),
    blue: encode(-0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s),
  };
}

export function mixOklab(from: RgbTriple, to: RgbTriple, share: number): RgbTriple {
  const [fromL, fromA, fromB] = toOklab(from);
  const [toL, toA, toB] = toOklab(to);
  return oklabToRgb([
    fromL + (toL - fromL) * share,
    fromA + (toA - fromA) * share,
    fromB + (toB - fromB) * share,
  ]);
}

/**
 * Only the lightness is multiplied; a and b stay, so the hue is kept unless a channel is cut at
 * its limit.
 */
export function scaleLightness(color: RgbTriple, factor: number): RgbTriple {
  const [lightness, a, b] = toOklab(color);
  return oklabToRgb([lightness * factor, a, b]);
}

export function relativeLuminance({ red, green, blue }: RgbTriple): number {
  return luminanceOf(red, green, blue);
}

export function contrastRatio(one: RgbTriple, other: RgbTriple): number {
  // The added 0.05 keeps the divisor above zero: white on black gives 1.05 / 0.05, which is 21,
  // and equal colours give 1.
  const a = relativeLuminance(one) + 0.05;
  const b = relativeLuminance(other) + 0.05;
  return Math.max(a, b) / Math.min(a, b);
}

export const black = parseHexColor('#000000');
export const white = parseHexColor('#ffffff');
const darkSkyInk = parseHexColor('#0B0A08');
const lightSkyInk = parseHexColor('#FFFBF2');

/** Which ink reads better over a sky, and how well. */
export function skyTextTone(
  top: RgbTriple,
  middle: RgbTriple,
): { contrast: number; dark: boolean } {
  // Mostly the top colour, with 18 percent of the way to the middle one.
  const ground = mixOklab(top, middle, 0.18);
  const dark = contrastRatio(darkSkyInk, ground);
  const light = contrastRatio(lightSkyInk, ground);
  // On a tie the light ink wins.
  return { contrast: Math.max(dark, light), dark: dark > light };
}
