import type { Color } from '#ui/color/color.ts';
import { panelColorsForSkin } from '#ui/skin/panel-colors.ts';
import { baseSkinKind, type Skin, type SkinType } from '#ui/skin/skins.ts';

/** The colours of the light behind the dock, and of the one that passes over a new answer. */
export interface GlowPalette {
  /** One for each of the drifting lights. */
  readonly colors: readonly Color[];
  readonly midColor: Color;
  readonly lightColor: Color;
  readonly baseColor: Color;
  readonly strength: number;
}

type Row = readonly [
  colors: readonly Color[],
  midColor: Color,
  lightColor: Color,
  baseColor: Color,
  strength: number,
];

// biome-ignore format: a table reads by its columns
const rows: Readonly<Record<SkinType, Row>> = {
  ink:      [[0xff85c4a8, 0xffc8a86a, 0xff85c4a8, 0xfff0dfae, 0xffcf4b3a], 0xffc8a86a, 0xfff0dfae, 0xff85c4a8, 1],
  paper:    [[0xffb89b5b, 0xff8a6a3a, 0xffb89b5b, 0xff8a6a3a, 0xffa54436], 0xff8a6a3a, 0xff8a6a3a, 0xffb89b5b, 0.5],
  jade:     [[0xff85c4a8, 0xffc8e6d6, 0xff96c2aa, 0xffc8e6d6, 0xffd86a54], 0xff96c2aa, 0xffc8e6d6, 0xff85c4a8, 0.9],
  cinnabar: [[0xffe57a44, 0xffe4a872, 0xffe57a44, 0xffffd4a8, 0xffd84c36], 0xffe4a872, 0xffffd4a8, 0xffe57a44, 0.85],
  azure:    [[0xff6ba4d9, 0xff8ab7dd, 0xff6ba4d9, 0xffc4e0f8, 0xffdd6458], 0xff8ab7dd, 0xffc4e0f8, 0xff6ba4d9, 0.9],
};

const palettes = Object.fromEntries(
  Object.entries(rows).map(([kind, [colors, midColor, lightColor, baseColor, strength]]) => [
    kind,
    { colors, midColor, lightColor, baseColor, strength },
  ]),
) as Readonly<Record<SkinType, GlowPalette>>;

/** On light paper it is that of paper, whatever the skin. */
export const glowPaletteFor = (skin: Skin): GlowPalette =>
  palettes[panelColorsForSkin(skin).dark ? baseSkinKind(skin) : 'paper'];
