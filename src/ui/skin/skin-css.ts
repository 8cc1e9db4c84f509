import { type Color, cssColor } from '../color/color.ts';
import { skinControlPalette } from './control-palette.ts';
import { panelColorsForSkin } from './panel-colors.ts';
import { skinTones } from './skin-tones.ts';
import { type Skin, skinColorNames } from './skins.ts';

const kebab = (name: string): string =>
  name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

const propertiesOf = (prefix: string, set: object): [string, string][] =>
  Object.entries(set)
    .filter((entry): entry is [string, Color] => typeof entry[1] === 'number')
    .map(([role, color]) => [`--${prefix}${kebab(role)}`, cssColor(color)]);

/**
 * The skin as custom properties: its own colours by name (`--deep`, `--accent-faint`), then the
 * tints (`--tone-…`), the colours of sheets (`--sheet-…`) and of controls (`--control-…`).
 */
export function skinProperties(skin: Skin): Readonly<Record<string, string>> {
  const own = Object.fromEntries(skinColorNames.map((role) => [role, skin[role]]));
  return Object.fromEntries([
    ...propertiesOf('', own),
    ...propertiesOf('tone-', skinTones(skin)),
    ...propertiesOf('sheet-', panelColorsForSkin(skin)),
    ...propertiesOf('control-', skinControlPalette(skin)),
  ]);
}

/** Colours an element and everything in it, without drawing any view again. */
export function applySkin(element: HTMLElement, skin: Skin): void {
  for (const [name, value] of Object.entries(skinProperties(skin)))
    element.style.setProperty(name, value);
  const light = skinTones(skin).light;
  element.style.colorScheme = light ? 'light' : 'dark';
  element.dataset.skin = skin.kind;
}
