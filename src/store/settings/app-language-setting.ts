import { logSettingChange } from '#base/usage-log.ts';
import {
  type AppLanguage,
  appLanguageCodes,
  appLanguageNotifier,
  appLanguageWithCode,
} from '#l10n/app-language.ts';
import { localeForAppLanguage, localeNameOf } from '#l10n/app-locale.ts';
import { loadedText, loadText } from '#l10n/load-text.ts';
import type { LocaleName } from '#l10n/locales.ts';
import type { DeviceLocale } from '#platform/device-locale.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';

const preferenceKey = 'tessavel_app_language';

/** The set of texts that a choice of language means on this device. */
export const localeNameFor = (language: AppLanguage, device: DeviceLocale): LocaleName =>
  localeNameOf(localeForAppLanguage(language, device.languageTags()));

/** What this device is to have at hand: the texts of the chosen language, and of its own. */
export const localesInUse = (device: DeviceLocale): readonly LocaleName[] => [
  ...new Set([localeNameFor(appLanguageNotifier.value, device), localeNameFor('system', device)]),
];

export function loadAppLanguage(preferences: PreferencesStore): void {
  appLanguageNotifier.value = appLanguageWithCode(textIn(preferences, preferenceKey));
}

export interface LanguageTexts {
  isLoaded(language: AppLanguage): boolean;
  load(language: AppLanguage): Promise<unknown>;
}

export const textsOn = (device: DeviceLocale): LanguageTexts => ({
  isLoaded: (language) => loadedText(localeNameFor(language, device)) !== undefined,
  load: (language) => loadText(localeNameFor(language, device)),
});

let latestChoice = 0;

/**
 * Shows and stores a newly chosen language once its texts are there. Of several choices only the
 * newest counts. Texts that can't be loaded are an error for the caller to tell of; the language
 * then stays as it was.
 */
export async function setAppLanguage(
  language: AppLanguage,
  preferences: PreferencesStore,
  texts: LanguageTexts,
): Promise<void> {
  latestChoice += 1;
  const choice = latestChoice;
  const overtaken = () => choice !== latestChoice;
  const shown = appLanguageNotifier.value;
  const wasLoaded = texts.isLoaded(language);
  if (shown === language && wasLoaded) return;
  try {
    await texts.load(language);
  } catch (error) {
    if (overtaken()) return;
    throw error;
  }
  if (overtaken()) return;
  if (shown === language) return appLanguageNotifier.notify();
  appLanguageNotifier.value = language;
  const code = appLanguageCodes[language];
  const stored = await preferences.set(preferenceKey, code);
  if (stored && !overtaken()) logSettingChange('language', code);
}
