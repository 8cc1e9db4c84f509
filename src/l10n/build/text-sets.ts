import type { LocaleName } from '../locales.ts';
import type { TextSetName } from '../text-sets.ts';
import { givenTexts, type TextTree, textsOf } from './text-folders.ts';
import { hexagramPart, traditionalLineOf, trendTextsIn, wholeTextsOf } from './whole-sets.ts';

/** How the file of each set comes about. */
export const textSets: Readonly<Record<TextSetName, (localeName: LocaleName) => TextTree>> = {
  natal: (localeName) => textsOf(localeName, 'natal'),
  lines: (localeName) => wholeTextsOf(localeName, hexagramPart('lines'), traditionalLineOf),
  positions: (localeName) => wholeTextsOf(localeName, (folder) => givenTexts(folder, 'positions')),
  trend: (localeName) => wholeTextsOf(localeName, trendTextsIn),
};
