import type { FixedMessageKey } from '#l10n/text.ts';
import type { SkinType } from './skins.ts';

/** In the order in which they are offered. */
export const skinNames: Readonly<Record<SkinType, FixedMessageKey>> = {
  ink: 'skinNameInk',
  paper: 'skinNamePaper',
  jade: 'skinNamePine',
  cinnabar: 'skinNameCinnabar',
  azure: 'skinNameAzure',
};

export const skinKinds = Object.keys(skinNames) as readonly SkinType[];
