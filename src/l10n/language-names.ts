import type { AppLanguage } from './app-language.ts';

/** Each language by its own name; following the device has none. */
export const nativeLanguageNames: Partial<Record<AppLanguage, string>> = {
  zhHans: '简体中文',
  zhHant: '繁體中文',
  ja: '日本語',
  en: 'English',
  it: 'Italiano',
  nl: 'Nederlands',
  ru: 'Русский',
  tr: 'Türkçe',
  id: 'Bahasa Indonesia',
  th: 'ไทย',
  hi: 'हिन्दी',
  ar: 'العربية',
  ko: '한국어',
  fr: 'Français',
  es: 'Español',
  ptBR: 'Português (Brasil)',
  vi: 'Tiếng Việt',
  de: 'Deutsch',
};
