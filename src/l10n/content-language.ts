import { type AppLanguage, appLanguageForLocale, appLanguageTag } from './app-language.ts';
import { localeParts } from './locale-tag.ts';

/** A language that content is written in. Simplified Chinese, its origin, is `zh`. */
export type ContentLanguage = 'zh' | 'ptBr' | Exclude<AppLanguage, 'system' | 'zhHans' | 'ptBR'>;

export function contentLanguageOf(language: AppLanguage): ContentLanguage {
  if (language === 'ptBR') return 'ptBr';
  return language === 'system' || language === 'zhHans' ? 'zh' : language;
}

/** "zh" for all Chinese, "pt" for Portuguese. */
export const languageCodeOf = (language: AppLanguage): string =>
  appLanguageTag(language).slice(0, 2);

const withoutContentData = new Map<AppLanguage, string>([
  ['vi', 'en'],
  ['de', 'en'],
  ['ko', 'zh'],
  ['es', 'zh'],
  ['ptBR', 'zh'],
]);

/** The code under which data of the content packs is looked up for a locale. */
export function contentDataLanguageCode(localeTag: string): string {
  const language = appLanguageForLocale(localeTag);
  if (language === 'zhHant') {
    const { region } = localeParts(localeTag);
    return region === 'HK' || region === 'MO' ? 'zh-Hant-HK' : 'zh-Hant';
  }
  return withoutContentData.get(language) ?? languageCodeOf(language);
}

/**
 * The code under which places are named. Korean, Spanish and Portuguese read Chinese content where
 * there is no other, but not Chinese names of cities.
 */
export function placeNameLanguageCode(localeTag: string): string {
  const language = appLanguageForLocale(localeTag);
  const withoutNames = language === 'ko' || language === 'es' || language === 'ptBR';
  return withoutNames ? 'en' : contentDataLanguageCode(localeTag);
}
