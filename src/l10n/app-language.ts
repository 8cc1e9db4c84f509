import { ValueNotifier } from '#base/notifier.ts';
import { localeParts } from './locale-tag.ts';

/** The choices on the language page with the code each is stored by, in the order they are shown. */
export const appLanguageCodes = {
  system: 'system',
  zhHans: 'zh-Hans',
  zhHant: 'zh-Hant',
  ja: 'ja',
  en: 'en',
  it: 'it',
  nl: 'nl',
  ru: 'ru',
  tr: 'tr',
  id: 'id',
  th: 'th',
  hi: 'hi',
  ar: 'ar',
  ko: 'ko',
  fr: 'fr',
  es: 'es',
  ptBR: 'pt-BR',
  vi: 'vi',
  de: 'de',
} as const;

export type AppLanguage = keyof typeof appLanguageCodes;

/** Those that texts are written in; who follows the device reads one of them. */
export type SpokenLanguage = Exclude<AppLanguage, 'system'>;

export const appLanguages = Object.keys(appLanguageCodes) as readonly AppLanguage[];

/** Those of the languages themselves. */
export const appLanguageTags = Object.values(appLanguageCodes).filter((code) => code !== 'system');
export type AppLanguageTag = (typeof appLanguageTags)[number];

export const appLanguageWithCode = (code: string | undefined): AppLanguage =>
  appLanguages.find((language) => appLanguageCodes[language] === code) ?? 'system';

/** The tag of a language; following the device has none of its own and counts as Chinese. */
export const appLanguageTag = (language: AppLanguage): string =>
  appLanguageCodes[language === 'system' ? 'zhHans' : language];

const spokenLanguages = appLanguages.filter((language) => language !== 'system');

const chineseRegions = new Set(['TW', 'HK', 'MO']);

const languagesByTag = new Map<string, SpokenLanguage>();

/** The app's language for a locale's tag. Languages that the app doesn't speak give `zhHans`. */
export function appLanguageForLocale(tag: string): SpokenLanguage {
  const known = languagesByTag.get(tag) ?? languageOfTag(tag);
  languagesByTag.set(tag, known);
  return known;
}

function languageOfTag(tag: string): SpokenLanguage {
  const { language, script, region } = localeParts(tag);
  if (language === 'pt') return 'ptBR';
  if (language === 'zh' || language === 'yue') {
    if (script === 'Hant') return 'zhHant';
    if (script === 'Hans') return 'zhHans';
    const traditional = language === 'yue' ? region !== 'CN' : chineseRegions.has(region ?? '');
    return traditional ? 'zhHant' : 'zhHans';
  }
  return spokenLanguages.find((value) => value === language) ?? 'zhHans';
}

/** The tag of the app's language for a locale in any spelling: "pt_br" is "pt-BR". */
export const appLanguageTagForCode = (code: string): string =>
  appLanguageTag(appLanguageForLocale(code));

/** The language chosen in the settings; it changes once the texts of the new one are there. */
export const appLanguageNotifier = new ValueNotifier<AppLanguage>('system');
