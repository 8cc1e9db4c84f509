declare module 'virtual:text-files' {
  import type { LocaleName } from '#l10n/locales.ts';

  const urls: Readonly<Record<LocaleName, string>>;
  export default urls;
}

declare module 'virtual:startup-texts' {
  import type { StartupTextKey } from '#l10n/startup-text-keys.ts';

  const texts: Readonly<Record<'en' | 'zh', Readonly<Record<StartupTextKey, string>>>>;
  export default texts;
}
