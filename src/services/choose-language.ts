import { type AppLanguage, appLanguageForLocale, appLanguages } from '#l10n/app-language.ts';
import { localeForAppLanguage } from '#l10n/app-locale.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import { setAppLanguage, textsOn } from '#store/settings/app-language-setting.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { AppServices } from './services.ts';

const handedOverAs = 'language';
const longestDownloadMs = 60_000;

/** What a lost network makes of a request. */
const isNetworkLost = (error: unknown): boolean => error instanceof TypeError;

/** A server with a newer version has given up the texts of this one: the app then starts anew in that. */
async function startNewerVersion({ touchpoints }: AppServices): Promise<boolean> {
  if (!touchpoints) return false;
  const { update, manifest } = touchpoints;
  showToast((text) => text('updateDownloading'), { durationMs: longestDownloadMs });
  return update.start(manifest.platformStatus.value, { immediate: true });
}

/** What a tap on a language does. Where its texts can't be had, people are told, and it stays. */
export async function chooseLanguage(
  language: AppLanguage,
  services: AppServices,
  { mayStartAnew = true } = {},
): Promise<void> {
  const { settings, platform } = services;
  const { locale } = platform;
  // Until the next choice, which takes its place.
  const forget = handOver(handedOverAs, () => language);
  try {
    await setAppLanguage(language, settings.preferences, textsOn(locale));
  } catch (error) {
    console.warn(`language: ${error}`);
    if (mayStartAnew && !isNetworkLost(error) && (await startNewerVersion(services))) return;
    const spoken = appLanguageForLocale(localeForAppLanguage(language, locale.languageTags()));
    const languageName = nativeLanguageName(spoken) ?? '';
    showToast((text) => text('languageNotHere', { languageName }));
  }
  forget();
}

/** Goes on with a choice for which the app has started anew. */
export function chooseLanguageHandedOver(services: AppServices): void {
  const handed = takeHandedOver(handedOverAs);
  const language = appLanguages.find((known) => known === handed);
  if (language) void chooseLanguage(language, services, { mayStartAnew: false });
}
