import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadText } from '#l10n/load-text.ts';
import type { Text } from '#l10n/text.ts';
import type { Platform } from '#platform/platform.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';

/** The chosen language's texts or, where they can't be had, the English ones. */
export async function loadFirstTexts({ locale }: Pick<Platform, 'locale'>): Promise<Text> {
  try {
    return await loadText(localeNameFor(appLanguageNotifier.value, locale));
  } catch {
    return loadText('en');
  }
}
