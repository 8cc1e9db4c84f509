import { type AppLanguage, appLanguageForLocale, appLanguageTag } from './app-language.ts';
import { traitsOf } from './language-traits.ts';
import { localeParts } from './locale-tag.ts';
import { type LocaleName, localeNames } from './locales.ts';

const isChinese = (tag: string): boolean => ['zh', 'yue'].includes(localeParts(tag).language);

/** Whether Traditional Chinese is to have Hong Kong's words on this device. */
export function isHongKongOrMacau(deviceTags: readonly string[]): boolean {
  const deciding = deviceTags.find(isChinese) ?? deviceTags[0];
  if (deciding === undefined) return false;
  const { language, region } = localeParts(deciding);
  return language === 'yue' || region === 'HK' || region === 'MO';
}

/** The locale's tag for a chosen language, on a device that prefers these languages in order. */
export function localeForAppLanguage(language: AppLanguage, deviceTags: readonly string[]): string {
  let spoken = language;
  if (language === 'system') {
    const first = deviceTags.find(
      (tag) => appLanguageForLocale(tag) !== 'zhHans' || isChinese(tag),
    );
    spoken = first === undefined ? 'en' : appLanguageForLocale(first);
  }
  if (spoken !== 'zhHant') return appLanguageTag(spoken);
  return isHongKongOrMacau(deviceTags) ? 'zh-Hant-HK' : 'zh-Hant-TW';
}

const normalPart = (part: string, index: number): string => {
  if (index === 0) return part.toLowerCase();
  if (part.length !== 4) return part.toUpperCase();
  return part.charAt(0).toUpperCase() + part.slice(1).toLowerCase();
};

/** The tags to try for a locale's tag, the closest first: zh_hant_tw gives zh-Hant-TW, zh, en. */
export function localeFallbackTags(tag: string): string[] {
  const parts = tag.trim().replaceAll('_', '-').split('-').map(normalPart);
  return [...new Set([parts.join('-'), parts[0] ?? '', 'en'])].filter((text) => text !== '');
}

const spokenLanguages = new Set(['yue', ...localeNames.map((name) => localeParts(name).language)]);

/** The locale of the app, as a tag, that serves a tag from outside. */
export function resolveAppLocale(tag: string): string {
  const found = localeFallbackTags(tag).find((candidate) =>
    spokenLanguages.has(localeParts(candidate).language),
  );
  return found === undefined ? 'en' : localeForAppLanguage(appLanguageForLocale(found), [found]);
}

/** The set of texts for a locale of the app. A tag from outside goes through `resolveAppLocale`. */
export function localeNameOf(tag: string): LocaleName {
  const { language, script, region } = localeParts(tag);
  if (script === 'Hant' && region === 'HK') return 'zh_Hant_HK';
  if (language === 'pt' && region !== 'BR') return 'pt';
  if (!localeNames.some((name) => name === language))
    throw new RangeError(`No texts for the locale "${tag}"`);
  return traitsOf(appLanguageForLocale(tag)).locale;
}
