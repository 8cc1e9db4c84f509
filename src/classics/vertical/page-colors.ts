/*
 * Gathers the colors for painting a page: four are read as they stand from the skin's properties,
 * and the hairlines and dots are mixed from its seal and accent.
 */
import { atOpacity, cssColor } from '#ui/color/color.ts';
import { skinProperties } from '#ui/skin/skin-css.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';

/** What a page of columns is painted in. */
export interface PageColors {
  readonly ink: string;
  readonly muted: string;
  readonly faint: string;
  readonly accent: string;
  /**
   * The seal at 0.34 opacity on a light skin, the accent at 0.2 on another.
   */
  readonly rule: string;
  readonly dot: string;
}

export function pageColors(skin: Skin): PageColors {
  const { accent, seal } = skin;
  const shown = skinProperties(skin);
  return {
    ink: shown['--ink']!,
    muted: shown['--tone-muted-text-color']!,
    faint: shown['--tone-faint-text-color']!,
    accent: shown['--accent']!,
    rule: cssColor(isLightSkin(skin) ? atOpacity(seal, 0.34) : atOpacity(accent, 0.2)),
    dot: cssColor(atOpacity(seal, 0.72)),
  };
}
