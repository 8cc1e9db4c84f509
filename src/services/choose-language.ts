import type { AppLanguage } from '#l10n/app-language.ts';
import { setAppLanguage, textsOn } from '#store/settings/app-language-setting.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { AppServices } from './services.ts';

/** What a tap on a language does. Where its texts can't be had, people are told, and it stays. */
export async function chooseLanguage(
  language: AppLanguage,
  { settings, platform }: AppServices,
): Promise<void> {
  try {
    await setAppLanguage(language, settings.preferences, textsOn(platform.locale));
  } catch (error) {
    console.warn(`language: ${error}`);
    showToast((text) => text('networkOfflineRetry'));
  }
}
