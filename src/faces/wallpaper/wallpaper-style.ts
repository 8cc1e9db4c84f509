/*
 * Lists the styles and screens as constant tuples, derives their union types from them, and keeps
 * a table of what each style offers. The table is a Record over the union, so a letter added to
 * the tuple does not compile until it has an entry here. skinForStyle reads that table to settle
 * which skin a style is drawn in.
 */
import type { FixedMessageKey } from '#l10n/text.ts';
import { type SkinType, skinTypes } from '#ui/skin/skins.ts';

/**
 * The literal types come from "as const"; without it WallpaperStyle would widen to string. The
 * catalogue offers the styles in this order.
 */
export const wallpaperStyles = ['a', 'b', 'd', 'f', 'g', 'h', 'i', 'j', 'l', 'n'] as const;
export type WallpaperStyle = (typeof wallpaperStyles)[number];

export const wallpaperScreens = ['home', 'lock'] as const;
export type WallpaperScreen = (typeof wallpaperScreens)[number];

export interface WallpaperStyleTraits {
  readonly title: FixedMessageKey;
  readonly caption: FixedMessageKey;
  /** The skins to choose from; a style with colours of its own has none. */
  readonly skins: readonly SkinType[];
  /** What stays the same in a picture until the next one of its kind. */
  readonly repeatsWithin?: 'doubleHour' | 'solarTerm';
}

const allSkins = skinTypes;

export const wallpaperStyleTraits: Readonly<Record<WallpaperStyle, WallpaperStyleTraits>> = {
  a: {
    title: 'skyWindowTitle',
    caption: 'wallpaperLockSkyCaption',
    skins: allSkins,
    repeatsWithin: 'doubleHour',
  },
  b: {
    title: 'wallpaperTwelveHoursTitle',
    caption: 'wallpaperTwelveHoursCaption',
    skins: allSkins,
    repeatsWithin: 'doubleHour',
  },
  d: {
    title: 'wallpaperDialDetailTitle',
    caption: 'wallpaperDialDetailCaption',
    skins: allSkins,
    repeatsWithin: 'solarTerm',
  },
  f: { title: 'wallpaperSealTitle', caption: 'wallpaperSealCaption', skins: allSkins },
  g: { title: 'wallpaperYearSkyTitle', caption: 'wallpaperYearSkyCaption', skins: [] },
  h: {
    title: 'wallpaperTermGlyphsTitle',
    caption: 'wallpaperTermGlyphsCaption',
    skins: allSkins,
    repeatsWithin: 'solarTerm',
  },
  i: {
    title: 'wallpaperMoonGridTitle',
    caption: 'wallpaperMoonGridCaption',
    skins: ['azure', 'ink', 'jade', 'cinnabar'],
  },
  j: {
    title: 'wallpaperHourColorTitle',
    caption: 'wallpaperHourSkyCaption',
    skins: [],
    repeatsWithin: 'doubleHour',
  },
  l: { title: 'wallpaperFineScaleTitle', caption: 'wallpaperFineScaleCaption', skins: allSkins },
  n: { title: 'birthInfographic', caption: 'birthDateSkySummary', skins: allSkins },
};

/** The skin in use, or the style's first one where it doesn't offer that. */
export function skinForStyle(style: WallpaperStyle, inUse: SkinType): SkinType {
  // Style i offers four skins, so paper in use becomes azure, its first, while jade stays jade.
  // Styles g and j have an empty list, so skins[0] is undefined and the skin in use passes through
  // unchanged.
  const { skins } = wallpaperStyleTraits[style];
  return skins.includes(inUse) ? inUse : (skins[0] ?? inUse);
}
