/*
 * Pairs each text set with the function that builds its tree for a locale. They differ in how gaps
 * are filled: `textsOf` puts English in for single texts, while `wholeTextsOf` turns to English
 * for the entire set, except in Chinese, where single gaps are filled.
 */
import oldLines from '#signs/tables/old-lines.data.json' with { type: 'json' };
import type { LocaleName } from '../locales.ts';
import type { TextSetName } from '../text-sets.ts';
import { legalTextsOf } from './legal-texts.ts';
import { givenTexts, type TextTree, textsOf } from './text-folders.ts';
import { hexagramPart, trendTextsIn, wholeTextsOf } from './whole-sets.ts';

/** How the file of each set comes about. */
export const textSets: Readonly<Record<TextSetName, (localeName: LocaleName) => TextTree>> = {
  // Only `line` of each entry goes into the file, so every entry must have one, at least in
  // English.
  natal: (localeName) =>
    Object.fromEntries(
      Object.entries(textsOf(localeName, 'natal')).map(([name, texts]) => [
        name,
        { line: (texts as TextTree).line! },
      ]),
    ),
  // Chinese readers get the old text itself.
  lines: (localeName) => {
    if (localeName === 'zh') return oldLines['zh-Hans'];
    // This also matches plain `zh`, so the exact check has to come before it.
    if (localeName.startsWith('zh')) return oldLines['zh-Hant'];
    return wholeTextsOf(localeName, hexagramPart('lines'));
  },
  positions: (localeName) => wholeTextsOf(localeName, (folder) => givenTexts(folder, 'positions')),
  trend: (localeName) => wholeTextsOf(localeName, trendTextsIn),
  legal: legalTextsOf,
};
