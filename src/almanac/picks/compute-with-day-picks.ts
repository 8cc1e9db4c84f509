/*
 * Makes a function that casts a sign with its daily picks, gathering the language, the recent
 * history of the shelf and the pack libraries for it. The language is read at each cast and not
 * when the function is made, so a change in between counts from the next cast on.
 */
import { appLanguageForLocale, appLanguageNotifier, appLanguageTag } from '#l10n/app-language.ts';
import type { AppServices } from '#services/services.ts';
import type { CastingRequest } from '#signs/engine/casting-request.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { recentActionHistory } from '#store/readings/sign-history.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import { attachDailyActions } from './attach-daily-actions.ts';
import { describeGap } from './select-daily-actions.ts';

interface CastSurroundings {
  readonly readings: ScopeReadings;
  readonly latitude: number | undefined;
}

/** The languages that the library itself is written in; other readers get its English. */
const textLanguageFor = (displayLanguage: string): string => {
  // `zh-Hant` also ends up as `zh-Hans` here, while the display language, passed on separately,
  // keeps the difference.
  if (displayLanguage.startsWith('zh')) return 'zh-Hans';
  return displayLanguage === 'ja' ? 'ja' : 'en';
};

/** Gives a cast its sign, with actions and a question that the last thirty days didn't have. */
export function computeWithDayPicks({ packs, platform }: Pick<AppServices, 'packs' | 'platform'>) {
  return (request: CastingRequest, { readings, latitude }: CastSurroundings): SignResult => {
    const localeName = localeNameFor(appLanguageNotifier.value, platform.locale);
    const displayLanguage = appLanguageTag(appLanguageForLocale(localeName));
    return attachDailyActions(request, request.seedId ?? '', packs.libraries, {
      displayLanguage,
      textLanguage: textLanguageFor(displayLanguage),
      latitudeDegrees: latitude,
      history: recentActionHistory(readings.shelfSigns, request.instantMs),
      // Gaps only go to the console; the cast goes ahead with whatever was picked.
      reportGaps({ gaps }) {
        for (const gap of gaps) console.debug(describeGap(gap));
      },
    });
  };
}
