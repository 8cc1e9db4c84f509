import { ValueNotifier } from '#base/notifier.ts';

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

export const appLanguages = Object.keys(appLanguageCodes) as readonly AppLanguage[];

export const appLanguageWithCode = (code: string | undefined): AppLanguage =>
  appLanguages.find((language) => appLanguageCodes[language] === code) ?? 'system';

/** The language chosen in the settings; it changes once the texts of the new one are there. */
export const appLanguageNotifier = new ValueNotifier<AppLanguage>('system');
