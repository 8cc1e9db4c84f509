/*
 * Lets people choose the app's language, or leave the choice to the device. The first row stands
 * for 'system' and names the language that this comes to at the moment; the second section lists
 * the languages themselves. Taps go to `chooseLanguage` with the services, and the mark follows
 * `appLanguageNotifier`, so the page keeps no choice of its own.
 */
import {
  appLanguageForLocale,
  appLanguageNotifier,
  appLanguages,
  appLanguageTag,
} from '#l10n/app-language.ts';
import { localeForAppLanguage, localeNameOf } from '#l10n/app-locale.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import { useText } from '#l10n/use-text.tsx';
import { chooseLanguage } from '#services/choose-language.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsChoiceRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { fontFallbackFor } from '#ui/text/font-fallback.ts';
import { useValue } from '#ui/use-value.ts';

export function LanguagePage() {
  const text = useText();
  const services = useServices();
  // This is the choice, not the language it leads to: it stays 'system' whatever the device
  // speaks.
  const current = useValue(appLanguageNotifier);
  // Reckoned as if 'system' were chosen, even while another language is, so that the first row can
  // say what following the device would bring.
  const deviceLocale = localeForAppLanguage('system', services.platform.locale.languageTags());
  // If 'system' is chosen and the texts in use have another locale name than the device's locale,
  // the subtitle says that this language is not here yet. With a language chosen by hand, that
  // comparison is left out.
  const deviceLanguage = appLanguageForLocale(deviceLocale);
  // After a start without a network, the app may still wait for the texts of the device's language.
  const isMissing = current === 'system' && text.localeName !== localeNameOf(deviceLocale);
  return (
    <SettingsPage title={text('languageTitle')}>
      <RadioGroup label={text('languageTitle')} arrowsOnlyMove>
        <SettingsSection>
          <SettingsChoiceRow
            testId="language-system"
            title={text('languageFollowSystem')}
            subtitle={text(isMissing ? 'languageNotHere' : 'languageCurrent', {
              languageName: nativeLanguageName(deviceLanguage) ?? '',
            })}
            selected={current === 'system'}
            onTap={() => void chooseLanguage('system', services)}
          />
        </SettingsSection>
        <SettingsSection footer={text('scriptKeptNote')}>
          {appLanguages
            .filter((language) => language !== 'system')
            .map((language) => (
              <SettingsChoiceRow
                key={language}
                testId={`language-${appLanguageTag(language)}`}
                title={nativeLanguageName(language)!}
                titleLanguage={appLanguageTag(language)}
                titleStyle={{
                  fontFamily: ['var(--body-font)', ...fontFallbackFor(language)].join(', '),
                }}
                selected={current === language}
                onTap={() => void chooseLanguage(language, services)}
              />
            ))}
        </SettingsSection>
      </RadioGroup>
    </SettingsPage>
  );
}
