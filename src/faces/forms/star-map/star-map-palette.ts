/*
 * Holds the two sets of colours for the star map and picks one by the skin. The card takes ground
 * and border as CSS colours, while the other entries are painted on its canvases.
 */
import type { Color } from '#ui/color/color.ts';
import { nightRedSkin, type Skin } from '#ui/skin/skins.ts';

export interface StarMapPalette {
  readonly ground: Color;
  readonly border: Color;
  readonly smallName: Color;
  readonly largeName: Color;
  readonly caption: Color;
  /**
   * For the lodge's name in the header; the same lodge's name on the map takes largeName.
   */
  readonly meridianName: Color;
  readonly clock: Color;
  readonly quote: Color;
  readonly meridian: Color;
  readonly marker: Color;
  readonly star: Color;
  readonly lodge: Color;
  readonly halo: Color;
  readonly ecliptic: Color;
  readonly moonLit: Color;
  readonly moonGlow: Color;
  readonly moonDark: Color;
}

const blue: StarMapPalette = {
  ground: 0xff070c18,
  border: 0x225576a8,
  smallName: 0x659fb7d6,
  largeName: 0xffffffff,
  caption: 0x709fb7d6,
  meridianName: 0xffffffff,
  clock: 0xffe2ecf8,
  quote: 0x809fb7d6,
  meridian: 0x388bb3e8,
  marker: 0xffec5544,
  star: 0xffe2ecff,
  lodge: 0xffffffff,
  halo: 0x3384b4ff,
  ecliptic: 0x30789ec4,
  moonLit: 0xfffff7e6,
  moonGlow: 0x29ebd8a8,
  moonDark: 0xff0f1728,
};

/**
 * Several entries share the low three bytes ec4636 and differ in the highest byte alone.
 */
const nightRed: StarMapPalette = {
  ground: 0xff080202,
  border: 0x38ec4636,
  smallName: 0x75ec4636,
  largeName: 0xffff8a7a,
  caption: 0x80ec4636,
  meridianName: 0xffff6856,
  clock: 0xffff6856,
  quote: 0x95ec4636,
  meridian: 0x40ec4636,
  marker: 0xffff6856,
  star: 0xffec4636,
  lodge: 0xffff6856,
  halo: 0x30ec4636,
  ecliptic: 0x40ec4636,
  moonLit: 0xffff8577,
  moonGlow: 0x40ec4636,
  moonDark: 0xff1e0706,
};

/**
 * Compares names, not objects, so a copied skin still matches. A skin with another name gets blue,
 * whatever its own colours.
 */
export const starMapPaletteFor = ({ name }: Skin): StarMapPalette =>
  name === nightRedSkin.name ? nightRed : blue;
