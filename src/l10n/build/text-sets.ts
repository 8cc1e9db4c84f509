import type { LocaleName } from '../locales.ts';
import type { TextSetName } from '../text-sets.ts';
import { type TextTree, textsOf } from './text-folders.ts';

/** How the file of each set comes about. */
export const textSets: Readonly<Record<TextSetName, (localeName: LocaleName) => TextTree>> = {
  natal: (localeName) => textsOf(localeName, 'natal'),
};
