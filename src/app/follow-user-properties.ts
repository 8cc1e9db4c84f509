/*
 * Sends a handful of properties to telemetry at the start, and all of them anew whenever the
 * language, the skin, the account or telemetry itself reports a change.
 */
import type { UserProperty } from '#backend/telemetry/usage-vocabulary.ts';
import { appLanguageForLocale, appLanguageNotifier, appLanguageTag } from '#l10n/app-language.ts';
import type { AppServices } from '#services/services.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';

/** Keeps the makers' few words on who uses the app true: language, skin, and whether signed in. */
export function followUserProperties(services: AppServices): void {
  const { telemetry, appearance, account, platform } = services;
  const tell = () => {
    const locale = localeNameFor(appLanguageNotifier.value, platform.locale);
    const skin = appearance.skin.value;
    // The record type demands a value for every `UserProperty`. During a change of skin, the one
    // being blended to is told.
    const properties: Record<UserProperty, string> = {
      app_locale: appLanguageTag(appLanguageForLocale(locale)),
      material: (skin.blend?.to ?? skin).kind,
      is_signed_in: `${account.accountId !== undefined}`,
    };
    for (const [name, value] of Object.entries(properties))
      telemetry.setUserProperty(name as UserProperty, value);
  };
  tell();
  // The language notifier also fires when `LanguageProvider` has loaded the texts for a device
  // that changed its language.
  for (const source of [appLanguageNotifier, appearance.skin, account, telemetry])
    source.listen(tell);
}
