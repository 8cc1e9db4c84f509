import {
  type AppLanguage,
  appLanguageForLocale,
  appLanguages,
  appLanguageTag,
} from './app-language.ts';
import { languageCodeOf } from './content-language.ts';

/** Languages whose locale is sent as it is, with script and region. */
const sentWhole = new Set<AppLanguage>(['system', 'zhHans', 'zhHant', 'ja', 'en']);

const languageCodeIn = (localeTag: string): string =>
  localeTag.trim().replaceAll('_', '-').split('-')[0]!.toLowerCase();

function languageTagForLocale(localeTag: string): string {
  const code = languageCodeIn(localeTag);
  const language = appLanguages.find(
    (candidate) => candidate !== 'system' && languageCodeOf(candidate) === code,
  );
  return language === undefined || sentWhole.has(language) ? localeTag : appLanguageTag(language);
}

/** The language sent with requests: a chosen one, else the locale's, else English. */
export function requestLanguageCode(localeTag: string, chosen: AppLanguage = 'system'): string {
  if (!sentWhole.has(chosen)) return appLanguageTag(chosen);
  const code = languageCodeIn(localeTag);
  if (code === '' || (code !== 'zh' && appLanguageForLocale(code) === 'zhHans')) return 'en';
  return languageTagForLocale(localeTag);
}

/** As content and reports call a language: "zh", "zh_Hant", "ja", "en", else as requests do. */
export function contentLocaleCode(localeTag: string): string {
  const [language, ...parts] = localeTag.trim().replaceAll('_', '-').toLowerCase().split('-');
  if (language === 'ja' || language === 'en') return language;
  if (language !== 'zh') return requestLanguageCode(localeTag);
  const isHant = parts.includes('hant');
  const isSpokenWhereHant = parts.some((part) => ['tw', 'hk', 'mo'].includes(part));
  return isHant || (isSpokenWhereHant && !parts.includes('hans')) ? 'zh_Hant' : 'zh';
}
