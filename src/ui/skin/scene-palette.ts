/*
 * Gives the colours for drawn scenes, one palette per kind of skin, built on first use and then
 * kept. A blended skin is reduced to its base kind first, so scenes are not mixed during a fade
 * but change in one step. The paper palette starts from the dark recipe and replaces what does not
 * suit a light ground.
 */
import { atOpacity, type Color } from '../color/color.ts';
import { scaleLightness, tripleOf, withOpacity } from '../color/rgb-triple.ts';
import { baseSkinKind, type Skin, type SkinType, skinNamed } from './skins.ts';

/** The colours that drawn scenes are made of. */
export interface SkinScenePalette {
  readonly kind: SkinType;
  readonly dark: boolean;
  readonly background: Color;
  readonly surface: Color;
  readonly liftedBackground: Color;
  readonly raised: Color;
  readonly deep: Color;
  readonly line: Color;
  readonly accent: Color;
  readonly highlight: Color;
  readonly text: Color;
  readonly seal: Color;
  readonly midAccent: Color;
  readonly accentWash: Color;
  readonly accentWashStrong: Color;
  readonly textWashStrong: Color;
  readonly textWash: Color;
  readonly ink: Color;
  readonly glow: number;
}

/**
 * Only the middle accent is listed by kind; the other accent tones are derived from the skin.
 */
const midAccents: Readonly<Record<SkinType, Color>> = {
  ink: 0xff6d5636,
  paper: 0xffa88a5a,
  jade: 0xff3f5c50,
  cinnabar: 0xff6f4a2a,
  azure: 0xff41577a,
};

/**
 * The lifted background is fixed for ink; the other kinds take their paper colour with its
 * lightness scaled to 0.8, at full opacity.
 */
function darkScene(skin: Skin): SkinScenePalette {
  return {
    kind: skin.kind,
    dark: true,
    background: skin.paper,
    surface: skin.raised,
    liftedBackground:
      skin.kind === 'ink' ? 0xff0b0a0e : withOpacity(scaleLightness(tripleOf(skin.paper), 0.8), 1),
    raised: skin.panel,
    deep: skin.shade,
    line: skin.rim,
    accent: skin.accent,
    highlight: skin.accentBright,
    text: skin.ink,
    seal: skin.seal,
    midAccent: midAccents[skin.kind],
    accentWash: atOpacity(skin.accent, 0.18),
    accentWashStrong: atOpacity(skin.accent, 0.42),
    textWashStrong: atOpacity(skin.ink, 0.52),
    textWash: atOpacity(skin.ink, 0.28),
    ink: 0xff16130f,
    glow: 0.55,
  };
}

function paperScene(skin: Skin): SkinScenePalette {
  // The spread must come first, so that the entries below it win. What is not named here, such as
  // line, seal and midAccent, still comes from the paper skin through darkScene.
  return {
    ...darkScene(skin),
    dark: false,
    liftedBackground: 0xffeee5d6,
    accentWash: atOpacity(0xff3c3024, 0.2),
    accentWashStrong: atOpacity(0xff3c3024, 0.48),
    textWashStrong: atOpacity(0xff2c2721, 0.62),
    textWash: atOpacity(0xff2c2721, 0.32),
    ink: 0xfffbf6ec,
    glow: 0.25,
  };
}

const scenes = new Map<SkinType, SkinScenePalette>();

export function skinScenePalette(skin: Skin): SkinScenePalette {
  const kind = baseSkinKind(skin);
  const known = scenes.get(kind);
  if (known) return known;
  // The palette is built from the named skin and not from the argument. The argument may be a
  // blend, and its passing colours would otherwise be kept for that kind.
  const scene = kind === 'paper' ? paperScene(skinNamed(kind)) : darkScene(skinNamed(kind));
  scenes.set(kind, scene);
  return scene;
}
