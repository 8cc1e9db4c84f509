/**
 * Types two virtual modules that the build has to supply: the URLs of text files by locale, and
 * the startup texts themselves.
 */
declare module 'virtual:text-files' {
  import type { LocaleName } from '#l10n/locales.ts';
  import type { TextSetName } from '#l10n/text-sets.ts';

  type Urls = Readonly<Record<LocaleName, string>>;
  export const textUrls: Urls;
  export const setUrls: Readonly<Record<TextSetName, Urls>>;
}

declare module 'virtual:startup-texts' {
  import type { StartupTextKey } from '#l10n/startup-text-keys.ts';

  // `startupTextFor` picks one of these two languages when a locale's file is not loaded.
  const texts: Readonly<Record<'en' | 'zh', Readonly<Record<StartupTextKey, string>>>>;
  export default texts;
}
