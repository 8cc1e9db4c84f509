/*
 * Gives the colours of controls for a skin, from a table with one row per kind. Plain skins get a
 * palette built once when the module loads; a blended skin gets a fresh one, mixed from the
 * palettes of its two ends. controlShades then derives lines, fills and shadows from whichever
 * palette it is given. blendColorSets works on any flat set of colours and flags, and other skin
 * modules mix their own sets with it.
 */
import { atOpacity, type Color, mixColors } from '../color/color.ts';
import type { Skin, SkinType } from './skins.ts';

/** Colours of the tab bar, the choosers and the small sheets. */
export interface SkinControlPalette {
  readonly light: boolean;
  readonly surface: Color;
  readonly translucentSurface: Color;
  readonly scrim: Color;
  readonly secondSurface: Color;
  readonly accent: Color;
  readonly strongAccent: Color;
  readonly text: Color;
  readonly tint: Color;
}

/**
 * The order must match both the table's columns and the destructuring in paletteOf. Most columns
 * share the type Color, so the compiler would not notice two of them swapped.
 */
type Row = readonly [
  light: boolean,
  surface: Color,
  secondSurface: Color,
  accent: Color,
  strongAccent: Color,
  text: Color,
  scrimBase: Color,
  scrimOpacity: number,
  tint: Color,
];

// biome-ignore format: a table reads by its columns
const rows: Readonly<Record<SkinType, Row>> = {
  ink:      [false, 0xff2d2e31, 0xff292a2d, 0xffc8a86a, 0xfff0dfae, 0xffe9e4d8, 0xff353539, 0.56, 0xfff0dfae],
  paper:    [true,  0xfffbf6ec, 0xfffbf6ec, 0xff8a6a3a, 0xff6e5228, 0xff2c2721, 0xfffbf6ec, 0.6,  0xffffffff],
  jade:     [false, 0xff283430, 0xff23302b, 0xff96c2aa, 0xffcfe5d8, 0xffe2eee6, 0xff303c38, 0.56, 0xffcfe5d8],
  cinnabar: [false, 0xff3a2b27, 0xff362623, 0xffe4a872, 0xfff6d6b8, 0xfffaeee4, 0xff41322e, 0.58, 0xfff6d6b8],
  azure:    [false, 0xff25313c, 0xff212d38, 0xff8ab7dd, 0xffc8e0f6, 0xffe5effa, 0xff2c3844, 0.56, 0xffc8e0f6],
};

function paletteOf(kind: SkinType): SkinControlPalette {
  const [light, surface, secondSurface, accent, strongAccent, text, scrimBase, scrimOpacity, tint] =
    rows[kind];
  return {
    light,
    surface,
    translucentSurface: atOpacity(surface, light ? 0.86 : 0.84),
    scrim: atOpacity(scrimBase, scrimOpacity),
    secondSurface,
    accent,
    strongAccent,
    text,
    tint,
  };
}

/**
 * Every caller with the same plain skin gets the same object, so these palettes must not be
 * changed in place.
 */
const palettes = Object.fromEntries(
  (Object.keys(rows) as SkinType[]).map((kind) => [kind, paletteOf(kind)]),
) as Readonly<Record<SkinType, SkinControlPalette>>;

/**
 * An end may be a blend itself, as when a fade starts in the middle of another; the recursion
 * resolves it first.
 */
export function skinControlPalette(skin: Skin): SkinControlPalette {
  if (!skin.blend) return palettes[skin.kind];
  const { from, to, share } = skin.blend;
  return blendColorSets(skinControlPalette(from), skinControlPalette(to), share);
}

/** Mixes colours one by one; a flag changes half way. */
export function blendColorSets<Set extends object>(from: Set, to: Set, share: number): Set {
  // At either end the set itself is returned, not a copy, so a share outside 0 to 1 never reaches
  // the mixing.
  if (share <= 0 || from === to) return from;
  if (share >= 1) return to;
  const other = to as Record<string, Color | boolean>;
  // The roles come from the first set, so both sets need the same keys. At a share of 0.5 colours
  // are mixed evenly, while a flag already has the second set's value.
  const blended = Object.entries(from).map(([role, value]) => {
    const target = other[role];
    if (typeof value === 'number' && typeof target === 'number')
      return [role, mixColors(value, target, share)];
    return [role, share < 0.5 ? value : target];
  });
  return Object.fromEntries(blended) as Set;
}

/**
 * The opacity for dark skins, 133 / 255, is about 0.52, twice that for light ones.
 */
const handleLineColor = ({ light, text }: SkinControlPalette): Color =>
  atOpacity(text, light ? 0.26 : 133 / 255);

export const secondaryTextColor = ({ light, text }: SkinControlPalette): Color =>
  atOpacity(text, light ? 0.62 : 184 / 255);

/**
 * Light cards are nearly opaque white whatever the tint; dark ones only lay 8 percent of the tint
 * over what is behind.
 */
const cardFillColor = ({ light, tint }: SkinControlPalette): Color =>
  light ? atOpacity(0xffffffff, 0.9) : atOpacity(tint, 0.08);

/** What is drawn in shades of the palette: lines, fills and the shadows of raised cards. */
export const controlShades = (palette: SkinControlPalette) => ({
  secondaryText: secondaryTextColor(palette),
  mutedText: atOpacity(palette.text, palette.light ? 0.52 : 0.6),
  handleLine: handleLineColor(palette),
  cardFill: cardFillColor(palette),
  cardEdge: atOpacity(palette.text, palette.light ? 0.1 : 0),
  cardShadow: palette.light ? atOpacity(palette.text, 0.06) : atOpacity(0xff000000, 0.18),
});
