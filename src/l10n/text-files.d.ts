declare module 'virtual:text-files' {
  import type { LocaleName } from '#l10n/locales.ts';

  const urls: Readonly<Record<LocaleName, string>>;
  export default urls;
}
