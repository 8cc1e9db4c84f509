import { type Color, cssColor } from '#ui/color/color.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';

/** In what the boot screen is written. Dark skins have it in white. */
export function startupInks(skin: Skin): Readonly<Record<string, string>> {
  const inkOf = (color: Color) => (isLightSkin(skin) ? cssColor(color) : '#ffffff');
  return {
    '--startup-ink': inkOf(skin.ink),
    '--startup-ink-secondary': inkOf(skin.inkSecondary),
    '--startup-accent': inkOf(skin.accent),
  };
}
