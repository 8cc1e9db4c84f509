import type { AppLanguage, SpokenLanguage } from './app-language.ts';
import type { LocaleName } from './locales.ts';

type Script =
  | 'simplified'
  | 'traditional'
  | 'japanese'
  | 'korean'
  | 'latin'
  | 'cyrillic'
  | 'thai'
  | 'devanagari'
  | 'arabic';

interface LanguageTraits {
  /** As those who speak it call it. */
  readonly name: string;
  readonly script: Script;
  /** Its set of texts. */
  readonly locale: LocaleName;
  /** Its readers know Chinese characters. */
  readonly readsHan?: true;
  /** Writes Chinese names as it reads them: Càn for 乾. */
  readonly writesReadings?: true;
  /** Labels are short enough to stand beside what they name. */
  readonly hasShortLabels?: true;
}

const han = { readsHan: true, hasShortLabels: true } as const;

const traits: Readonly<Record<SpokenLanguage, LanguageTraits>> = {
  zhHans: { name: '简体中文', script: 'simplified', locale: 'zh', ...han },
  zhHant: { name: '繁體中文', script: 'traditional', locale: 'zh_Hant', ...han },
  ja: { name: '日本語', script: 'japanese', locale: 'ja', ...han },
  en: { name: 'English', script: 'latin', locale: 'en', hasShortLabels: true },
  it: { name: 'Italiano', script: 'latin', locale: 'it' },
  nl: { name: 'Nederlands', script: 'latin', locale: 'nl' },
  ru: { name: 'Русский', script: 'cyrillic', locale: 'ru' },
  tr: { name: 'Türkçe', script: 'latin', locale: 'tr' },
  id: { name: 'Bahasa Indonesia', script: 'latin', locale: 'id' },
  th: { name: 'ไทย', script: 'thai', locale: 'th' },
  hi: { name: 'हिन्दी', script: 'devanagari', locale: 'hi' },
  ar: { name: 'العربية', script: 'arabic', locale: 'ar' },
  ko: { name: '한국어', script: 'korean', locale: 'ko', writesReadings: true },
  fr: { name: 'Français', script: 'latin', locale: 'fr' },
  es: { name: 'Español', script: 'latin', locale: 'es' },
  ptBR: { name: 'Português (Brasil)', script: 'latin', locale: 'pt_BR' },
  vi: { name: 'Tiếng Việt', script: 'latin', locale: 'vi', writesReadings: true },
  de: { name: 'Deutsch', script: 'latin', locale: 'de' },
};

/** Who follows the device counts as a reader of Chinese, as in `appLanguageTag`. */
export const traitsOf = (language: AppLanguage): LanguageTraits =>
  traits[language === 'system' ? 'zhHans' : language];

export const readsHan = (language: AppLanguage): boolean => traitsOf(language).readsHan === true;

export const writesReadings = (language: AppLanguage): boolean =>
  traitsOf(language).writesReadings === true;

export const hasShortLabels = (language: AppLanguage): boolean =>
  traitsOf(language).hasShortLabels === true;

/** Each language by its own name; following the device has none. */
export const nativeLanguageName = (language: AppLanguage): string | undefined =>
  language === 'system' ? undefined : traits[language].name;
