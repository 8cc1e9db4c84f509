import {
  type AppLanguage,
  type AppLanguageTag,
  appLanguageForLocale,
  appLanguageTag,
} from '../app-language.ts';
import { readsHan } from '../language-traits.ts';
import { keepTogether } from '../line-breaks.ts';
import type { Text } from '../text.ts';
import { convertHanScript } from './han-script.ts';
import { solarTermNames } from './solar-term-names.data.ts';

type TermNames = Readonly<Record<string, string>>;

/** Each of the app's languages has one, and some are known by other tags, too. */
const tablesByTag: Readonly<
  Record<Exclude<AppLanguageTag, 'zh-Hans' | 'zh-Hant'>, TermNames> & Record<string, TermNames>
> = {
  ...solarTermNames,
  'pt-BR': solarTermNames.pt,
  pt_BR: solarTermNames.pt,
  'pt-PT': solarTermNames.pt,
  pt_PT: solarTermNames.pt,
  'hi-IN': solarTermNames.hi,
  hi_IN: solarTermNames.hi,
};

const traditionalTags = new Set(['zh-Hant', 'zh_Hant', 'zh_Hant_TW', 'zh_Hant_HK']);

/** A solar term's name for the tag of an app language or the name of a locale. */
export function localizedSolarTermName(tag: string, chineseName: string): string {
  if (traditionalTags.has(tag)) return convertHanScript('zhHant', chineseName);
  return tablesByTag[tag]?.[chineseName] ?? chineseName;
}

/** A term's Chinese name where that is drawn: readers of Chinese and Japanese see it as they write it. */
export const hanTermName = (language: AppLanguage, chineseName: string): string =>
  readsHan(language) ? localizedSolarTermName(appLanguageTag(language), chineseName) : chineseName;

/** A solar term's name in the language of a view. */
export const solarTermNameOf = (text: Text, chineseName: string): string =>
  keepTogether(
    localizedSolarTermName(appLanguageTag(appLanguageForLocale(text.localeName)), chineseName),
  );
