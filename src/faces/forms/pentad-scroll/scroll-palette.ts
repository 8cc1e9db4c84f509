/*
 * Picks one of three fixed sets of colours for the scroll, according to the skin.
 */
import { colorLuminance } from '#ui/color/color.ts';
import { nightRedSkin, type Skin } from '#ui/skin/skins.ts';

export interface ScrollPalette {
  readonly paperTop: string;
  readonly paperBottom: string;
  readonly ink: string;
  readonly softInk: string;
  readonly rule: string;
  readonly accent: string;
  readonly rod: string;
}

const nightRed: ScrollPalette = {
  paperTop: '#1a0605',
  paperBottom: '#240908',
  ink: '#ff6856',
  softInk: '#ec4636b8',
  rule: '#ec463657',
  accent: '#ff6856',
  rod: '#2a0b09',
};
const light: ScrollPalette = {
  paperTop: '#fbf6ea',
  paperBottom: '#f1e8d4',
  ink: '#2c2721',
  softInk: '#2c2721a8',
  rule: '#b03a2c6b',
  accent: '#b03a2c',
  rod: '#6b563a',
};
/**
 * Still a light paper with dark ink, only deeper in tone than the `light` set.
 */
const dark: ScrollPalette = {
  paperTop: '#d6cbb2',
  paperBottom: '#c8bca1',
  ink: '#1d1814',
  softInk: '#1d1814a8',
  rule: '#96322680',
  accent: '#a8362a',
  rod: '#2b2018',
};

export function scrollPaletteFor(skin: Skin): ScrollPalette {
  // Night red is tested first, by name, so neither its kind nor its luminance can lead to another
  // palette.
  if (skin.name === nightRedSkin.name) return nightRed;
  // A skin of kind 'paper' gets the light set however dark its paper is.
  return skin.kind === 'paper' || colorLuminance(skin.paper) > 0.5 ? light : dark;
}
