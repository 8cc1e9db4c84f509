import type { Color } from '#ui/color/color.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Skin } from '#ui/skin/skins.ts';

/** The two colours of every figure: one for what has a shape, one for what shines. */
export interface FigureStyle {
  readonly inkColor: Color;
  readonly lightColor: Color;
  /** How strongly washes of either colour cover the ground. */
  readonly inkOpacity: number;
  readonly lightOpacity: number;
  readonly onLightPaper: boolean;
}

const styles = new WeakMap<Skin, FigureStyle>();

function styleOf(skin: Skin): FigureStyle {
  const { accent, accentBright } = skin;
  return isLightSkin(skin)
    ? {
        inkColor: accentBright,
        lightColor: accent,
        inkOpacity: 0.09,
        lightOpacity: 0.16,
        onLightPaper: true,
      }
    : {
        inkColor: accent,
        lightColor: accentBright,
        inkOpacity: 0.13,
        lightOpacity: 0.26,
        onLightPaper: false,
      };
}

/** Always the same object for the same skin, so that pictures know when nothing has changed. */
export function figureStyleForSkin(skin: Skin): FigureStyle {
  const known = styles.get(skin) ?? styleOf(skin);
  styles.set(skin, known);
  return known;
}
