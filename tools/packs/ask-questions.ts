import { onDemandFor } from '../../src/base/on-demand.ts';
import { appLanguages, appLanguageTag } from '../../src/l10n/app-language.ts';
import { localeNameOf } from '../../src/l10n/app-locale.ts';
import { givenTexts, type TextTree } from '../../src/l10n/build/text-folders.ts';
import { wholeTextsOf } from '../../src/l10n/build/whole-sets.ts';
import type { LocaleName } from '../../src/l10n/locales.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';

/** What may be asked about a hexagram: two of itself, one of each line, one of it at rest. */
interface HexagramQuestions {
  readonly sign: readonly string[];
  readonly lines: readonly string[];
  readonly still: string;
}

const questionsIn = onDemandFor(
  (localeName: LocaleName): TextTree =>
    wholeTextsOf(localeName, (folder) => givenTexts(folder, 'ask')),
);

/** Three questions for a sign, that of its highest moving line first; 0 where none moves. */
export function suggestedQuestions(
  localeName: LocaleName,
  hexagram: number,
  topLine: number,
): readonly string[] {
  const texts = questionsIn(localeName)[hexagram] as unknown as HexagramQuestions;
  const { sign, lines, still } = texts;
  return [topLine > 0 ? lines[topLine - 1]! : still, ...sign];
}

function suggestionFile(localeName: LocaleName) {
  const generic = questionsIn(localeName).generic as readonly string[];
  const signs = hexagrams.map(({ number }) => {
    const lines = [0, 1, 2, 3, 4, 5, 6].map((topLine) => {
      const questions = suggestedQuestions(localeName, number, topLine);
      if (questions.length !== 3 || questions.some((question) => !question?.trim()))
        throw new Error(`The questions for hexagram ${number} are not whole in ${localeName}`);
      return [topLine, questions] as const;
    });
    return [number, Object.fromEntries(lines)] as const;
  });
  return { schema: 1, generic, signs: Object.fromEntries(signs) };
}

const hasOwn = (localeTag: string): boolean =>
  localeTag === 'zh-Hant' || Object.keys(givenTexts(localeTag, 'ask')).length > 0;

/** A file for each language that has questions of its own; the app reads the others in English. */
export const suggestionPacks = () =>
  appLanguages
    .filter((language) => language !== 'system')
    .map(appLanguageTag)
    .filter(hasOwn)
    .map((locale) => ({ locale, document: suggestionFile(localeNameOf(locale)) }));
