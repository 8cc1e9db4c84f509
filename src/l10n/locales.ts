/** The locales that have a set of texts, by the name of the set. */
export const localeNames = [
  'ar',
  'de',
  'en',
  'es',
  'fr',
  'hi',
  'id',
  'it',
  'ja',
  'ko',
  'nl',
  'pt_BR',
  'pt',
  'ru',
  'th',
  'tr',
  'vi',
  'zh_Hant',
  'zh_Hant_HK',
  'zh',
] as const;

export type LocaleName = (typeof localeNames)[number];

/** The tag as browsers want it: they throw on "zh_Hant". */
export const languageTagOf = (name: LocaleName): string => name.replaceAll('_', '-');

export const directionOf = (name: LocaleName): 'ltr' | 'rtl' => (name === 'ar' ? 'rtl' : 'ltr');
