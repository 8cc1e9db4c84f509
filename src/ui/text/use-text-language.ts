import { type AppLanguage, appLanguageForLocale } from '#l10n/app-language.ts';
import { useLanguageTag } from '#l10n/use-text.tsx';

/** The language that text styles and painters are asked for. */
export const useTextLanguage = (): AppLanguage => appLanguageForLocale(useLanguageTag());
