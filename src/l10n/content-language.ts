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

const withoutPlaceNames: ReadonlySet<AppLanguage> = new Set(['vi', 'de', 'ko', 'es', 'ptBR']);

/** The code under which places are named. */
export function placeNameLanguageCode(localeTag: string): string {
  const language = appLanguageForLocale(localeTag);
  if (language === 'zhHant') {
    const { region } = localeParts(localeTag);
    return region === 'HK' || region === 'MO' ? 'zh-Hant-HK' : 'zh-Hant';
  }
  return withoutPlaceNames.has(language) ? 'en' : languageCodeOf(language);
}
