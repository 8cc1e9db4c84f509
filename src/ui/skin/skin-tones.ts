/*
 * Derives translucent lines, washes and text tones from a skin's accent and ink. Whether the skin
 * is light decides which of two opacities each tone gets, and that is judged by the luminance of
 * its paper colour, not by its kind.
 */
import { atOpacity, type Color, colorLuminance } from '../color/color.ts';
import type { Skin } from './skins.ts';

/** A skin with the translucent lines, washes and text tones made from it. */
export interface SkinTones {
  readonly skin: Skin;
  readonly light: boolean;
  readonly hairlineColor: Color;
  readonly dividerColor: Color;
  readonly secondaryInk: Color;
  readonly accentWash: Color;
  readonly faintLineColor: Color;
  readonly faintFill: Color;
  readonly photoFrameColor: Color;
  readonly mutedTextColor: Color;
  readonly faintTextColor: Color;
}

export const isLightSkin = (skin: Skin): boolean => colorLuminance(skin.paper) > 0.5;

export function skinTones(skin: Skin): SkinTones {
  const light = isLightSkin(skin);
  // The first number is for light skins, the second for dark: the divider has 0.24 of the accent
  // on light and 0.16 on dark.
  const accentAt = (onLight: number, onDark: number) =>
    atOpacity(skin.accent, light ? onLight : onDark);
  const inkAt = (onLight: number, onDark: number) => atOpacity(skin.ink, light ? onLight : onDark);
  // Lines and washes thin out one colour on either ground. Muted and faint text do so only on
  // light skins; dark ones use their own secondary and tertiary inks.
  return {
    skin,
    light,
    hairlineColor: accentAt(0.08, 0.1),
    dividerColor: accentAt(0.24, 0.16),
    secondaryInk: accentAt(0.4, 0.28),
    accentWash: accentAt(0.14, 0.18),
    faintLineColor: inkAt(0.09, 0.07),
    faintFill: inkAt(0.045, 0.05),
    photoFrameColor: inkAt(0.16, 0.22),
    mutedTextColor: light ? atOpacity(skin.ink, 0.62) : skin.inkSecondary,
    faintTextColor: light ? atOpacity(skin.ink, 0.5) : skin.inkTertiary,
  };
}

/**
 * These two do not follow the skin; callers choose only the opacity.
 */
const cinnabar: Color = 0xffa54436;
const inkBlack: Color = 0xff2e2b26;
export const cinnabarColor = (opacity = 1): Color => atOpacity(cinnabar, opacity);
export const inkBlackColor = (opacity = 1): Color => atOpacity(inkBlack, opacity);
