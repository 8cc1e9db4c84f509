import { appLanguageNotifier } from '#l10n/app-language.ts';
import type { Platform } from '#platform/platform.ts';
import { textsOn } from '#store/settings/app-language-setting.ts';

/** The chosen language's texts or, where they can't be had, the English ones. */
export async function loadFirstTexts({ locale }: Pick<Platform, 'locale'>): Promise<void> {
  const texts = textsOn(locale);
  try {
    await texts.load(appLanguageNotifier.value);
  } catch {
    await texts.load('en');
  }
}
