import { lerp } from '#base/numbers.ts';
import { browserWindow } from '#platform/window.ts';
import { type Color, cssColor } from '../color/color.ts';
import { blendColorSets, controlShades, skinControlPalette } from './control-palette.ts';
import { panelColorsForSkin } from './panel-colors.ts';
import { isLightSkin, skinTones } from './skin-tones.ts';
import { type Skin, skinColorNames } from './skins.ts';

const kebab = (name: string): string =>
  name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

const named = (prefix: string, set: object): [string, Color][] =>
  Object.entries(set)
    .filter((entry): entry is [string, Color] => typeof entry[1] === 'number')
    .map(([role, color]) => [`--${prefix}${kebab(role)}`, color]);

function colorsOfPlain(skin: Skin): Readonly<Record<string, Color>> {
  const own = Object.fromEntries(skinColorNames.map((role) => [role, skin[role]]));
  const controls = skinControlPalette(skin);
  return Object.fromEntries([
    ...named('', own),
    ...named('tone-', skinTones(skin)),
    ...named('sheet-', panelColorsForSkin(skin)),
    ...named('control-', controls),
    ...named('control-', controlShades(controls)),
  ]);
}

/** For who wishes clear contrasts: quiet text in full ink, and accents in their bright tone. */
function written(colors: Readonly<Record<string, Color>>): Readonly<Record<string, Color>> {
  const ink = colors['--ink']!;
  const accent = colors['--accent-bright']!;
  const sheetText = colors['--sheet-text']!;
  return {
    ...colors,
    '--ink-secondary': ink,
    '--ink-tertiary': ink,
    '--accent': accent,
    '--tone-muted-text-color': ink,
    '--tone-faint-text-color': ink,
    '--sheet-secondary-text': sheetText,
    '--sheet-tertiary-text': sheetText,
    '--sheet-accent': accent,
    '--control-secondary-text': colors['--control-text']!,
    '--control-muted-text': colors['--control-text']!,
    '--control-handle-line': colors['--control-text']!,
    '--control-accent': colors['--control-strong-accent']!,
  };
}

/** Of a blend, each colour is mixed by itself: what depends on a skin's lightness would jump. */
function colorsOf(skin: Skin): Readonly<Record<string, Color>> {
  if (!skin.blend) return colorsOfPlain(skin);
  const { from, to, share } = skin.blend;
  return blendColorSets(colorsOf(from), colorsOf(to), share);
}

/** From 0 for a dark skin to 1 for a light one. */
function lightnessOf(skin: Skin): number {
  if (!skin.blend) return isLightSkin(skin) ? 1 : 0;
  const { from, to, share } = skin.blend;
  return lerp(lightnessOf(from), lightnessOf(to), share);
}

/**
 * The skin as custom properties: its own colours by name (`--deep`, `--accent-faint`), then the
 * tints (`--tone-…`), the colours of sheets (`--sheet-…`) and of controls (`--control-…`), and how
 * light it is (`--on-light`, 0 to 1).
 */
export function skinProperties(skin: Skin): Readonly<Record<string, string>> {
  const colors = browserWindow.highContrast.value ? written(colorsOf(skin)) : colorsOf(skin);
  const properties = Object.entries(colors).map(([name, color]) => [name, cssColor(color)]);
  return { ...Object.fromEntries(properties), '--on-light': `${lightnessOf(skin)}` };
}

/** Colours an element and everything in it, without drawing any view again. */
export function applySkin(element: HTMLElement, skin: Skin): void {
  for (const [name, value] of Object.entries(skinProperties(skin)))
    element.style.setProperty(name, value);
  element.style.colorScheme = isLightSkin(skin) ? 'light' : 'dark';
  element.dataset.skin = skin.kind;
}
