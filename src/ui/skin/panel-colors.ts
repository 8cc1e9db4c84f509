/*
 * Gives the colours of sheets and panels for a skin. Paper has a fixed set; each dark kind has one
 * derived from its skin on first use and kept in a map. A blend is mixed from the sets of its two
 * ends every time and is not kept, since its share changes during a fade.
 */
import { type Color, mixColors } from '../color/color.ts';
import { blendColorSets } from './control-palette.ts';
import { type Skin, type SkinType, skinNamed } from './skins.ts';

/** The colours of a sheet or panel. */
export interface PanelColors {
  readonly dark: boolean;
  readonly background: Color;
  readonly raised: Color;
  readonly surface: Color;
  /** Floating sheets draw this partly transparent. */
  readonly sheet: Color;
  readonly text: Color;
  readonly secondaryText: Color;
  readonly tertiaryText: Color;
  readonly accent: Color;
  readonly seal: Color;
  readonly altBackground: Color;
  readonly altRaised: Color;
  readonly altText: Color;
}

const paperPanelColors: PanelColors = {
  dark: false,
  background: 0xfff8f3e9,
  raised: 0xfff1eadc,
  surface: 0xfffffdf8,
  sheet: 0xfffffdf8,
  text: 0xff2e2b26,
  secondaryText: 0xff6b655b,
  tertiaryText: 0xffa39c8f,
  accent: 0xffb89b5b,
  seal: 0xffa54436,
  altBackground: 0xfff8f3e9,
  altRaised: 0xfffffdf8,
  altText: 0xff2e2b26,
};

/**
 * Leaving paper out makes the compiler ask for a sheet colour for every other kind, and lets only
 * those reach darkPanelColors.
 */
type DarkSkinType = Exclude<SkinType, 'paper'>;

const sheetColors: Readonly<Record<DarkSkinType, Color>> = {
  ink: 0xff3e3e44,
  jade: 0xff374440,
  cinnabar: 0xff4a3a35,
  azure: 0xff33404e,
};

function darkPanelColors(kind: DarkSkinType): PanelColors {
  const skin = skinNamed(kind);
  // Moves the skin's raised colour 8 percent towards its ink, so that it stands out from surface,
  // which is the raised colour unchanged.
  const raised = mixColors(skin.raised, skin.ink, 0.08);
  return {
    dark: true,
    background: skin.paper,
    raised,
    surface: skin.raised,
    sheet: sheetColors[kind],
    text: skin.ink,
    secondaryText: skin.inkSecondary,
    tertiaryText: skin.inkTertiary,
    accent: skin.accent,
    seal: skin.seal,
    altBackground: skin.raised,
    altRaised: raised,
    altText: skin.ink,
  };
}

const darkSets = new Map<DarkSkinType, PanelColors>();

export function panelColorsForSkin(skin: Skin): PanelColors {
  if (skin.blend) {
    const { from, to, share } = skin.blend;
    // The dark flag is no colour and cannot be mixed: between ink and paper it turns false at a
    // share of 0.5.
    return blendColorSets(panelColorsForSkin(from), panelColorsForSkin(to), share);
  }
  const { kind } = skin;
  if (kind === 'paper') return paperPanelColors;
  // Later calls return the same object, so callers must not change it.
  const colors = darkSets.get(kind) ?? darkPanelColors(kind);
  darkSets.set(kind, colors);
  return colors;
}
