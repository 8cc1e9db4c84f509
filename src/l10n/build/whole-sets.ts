import type { LocaleName } from '../locales.ts';
import {
  folderOf,
  givenTexts,
  mapTexts,
  standInsFor,
  type TextTree,
  textsByPath,
  textsOver,
} from './text-folders.ts';
import { hongKongOf, traditionalOf } from './traditional.ts';

/** What one language has of a set, by its folder. */
type OwnTexts = (folder: string) => TextTree;

const isWhole = (own: TextTree, english: TextTree): boolean => {
  const known = textsByPath(own);
  return [...textsByPath(english).keys()].every((id) => known.has(id));
};

/**
 * A set that reads as one: where a language lacks a part of it, its readers get all of it in
 * English.
 */
export function wholeTextsOf(localeName: LocaleName, textsIn: OwnTexts): TextTree {
  const english = textsIn('en');
  const inChinese = () => textsOver(textsIn('zh-Hans'), english);
  if (localeName === 'zh') return inChinese();
  const inTraditionalChinese = () =>
    textsOver(textsIn('zh-Hant'), mapTexts(inChinese(), traditionalOf));
  if (localeName === 'zh_Hant') return inTraditionalChinese();
  if (localeName === 'zh_Hant_HK') return mapTexts(inTraditionalChinese(), hongKongOf);
  const own = textsIn(folderOf(localeName));
  return isWhole(own, english) ? own : standInsFor(localeName, english);
}

/** One property of every hexagram that has it: { 11: […] }. */
export const hexagramPart =
  (part: string): OwnTexts =>
  (folder) =>
    Object.fromEntries(
      Object.entries(givenTexts(folder, 'hexagrams')).flatMap(([number, texts]) => {
        const value = (texts as TextTree)[part];
        return value === undefined ? [] : [[number, value]];
      }),
    );

/** Everything that a language has to say where a sign leads with. */
export const trendTextsIn: OwnTexts = (folder) => ({
  ...givenTexts(folder, 'trend'),
  gists: hexagramPart('gist')(folder),
  alone: hexagramPart('alone')(folder),
});
