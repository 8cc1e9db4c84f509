import { type AppLanguage, appLanguageForLocale } from '#l10n/app-language.ts';
import { localeForAppLanguage } from '#l10n/app-locale.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import { setAppLanguage, textsOn } from '#store/settings/app-language-setting.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { AppServices } from './services.ts';

/** What a tap on a language does. Where its texts can't be had, people are told, and it stays. */
export async function chooseLanguage(
  language: AppLanguage,
  { settings, platform }: AppServices,
): Promise<void> {
  const { locale } = platform;
  try {
    await setAppLanguage(language, settings.preferences, textsOn(locale));
  } catch (error) {
    console.warn(`language: ${error}`);
    const spoken = appLanguageForLocale(localeForAppLanguage(language, locale.languageTags()));
    const languageName = nativeLanguageName(spoken) ?? '';
    showToast((text) => text('languageNotHere', { languageName }));
  }
}
