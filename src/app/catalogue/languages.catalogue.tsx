/*
 * Shows a cross-section of the app's texts in whichever language is chosen at the top: counts,
 * dates, times, links inside a sentence, cities and solar terms. `LanguageSwitch` stores the
 * choice through `setAppLanguage`, and the rest of the page follows through `useText` and the text
 * language hooks. No language is passed down from the switch to the lists.
 */
import { useState } from 'react';
import { solarTerms } from '#calendar/solar-terms.ts';
import { type AppLanguage, appLanguageNotifier, appLanguages } from '#l10n/app-language.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { shortDay, wrapLtrIsolate } from '#l10n/names/date-words.ts';
import { type CityNames, localizedCityName } from '#l10n/names/places.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { RichText } from '#l10n/rich-text.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { setAppLanguage, textsOn } from '#store/settings/app-language-setting.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { appTextStyle, cssOf } from '#ui/text/styles.ts';
import { useTextLanguage } from '#ui/text/use-text-language.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './languages.module.css';

/**
 * Takes the names in a fixed order: general, `nameZh`, `nameJa`, `nameZhHant`, `nameZhHk`. A name
 * left off the end becomes an empty string. The separator includes its spaces, so "New York / 纽约"
 * splits into two names and the space within "New York" survives.
 */
const city = (id: number, names: string): CityNames => {
  const [name = '', nameZh = '', nameJa = '', nameZhHant = '', nameZhHk = ''] = names.split(' / ');
  return { id, name, nameZh, nameJa, nameZhHant, nameZhHk };
};

/**
 * Picked so that a wrong column shows: Sydney is 雪梨 in `nameZhHant` but 悉尼 in `nameZhHk`, and
 * Seoul differs between Chinese and Japanese. Beijing, by contrast, reads the same in the four
 * columns after the first.
 */
const cities = [
  city(1816670, 'Beijing / 北京 / 北京 / 北京 / 北京'),
  city(1796236, 'Shanghai / 上海 / 上海 / 上海 / 上海'),
  city(1819729, 'Hong Kong / 香港 / 香港 / 香港 / 香港'),
  city(1850147, 'Tokyo / 东京 / 東京 / 東京 / 東京'),
  city(1835848, 'Seoul / 首尔 / ソウル / 首爾 / 首爾'),
  city(2643743, 'London / 伦敦 / ロンドン / 倫敦 / 倫敦'),
  city(2988507, 'Paris / 巴黎 / パリ / 巴黎 / 巴黎'),
  city(5128581, 'New York / 纽约 / ニューヨーク / 紐約 / 紐約'),
  city(3530597, 'Mexico City / 墨西哥城 / メキシコシティ / 墨西哥城 / 墨西哥城'),
  city(2147714, 'Sydney / 悉尼 / シドニー / 雪梨 / 悉尼'),
];

/**
 * The month counts from 1 here, unlike in a JavaScript Date, so this is 5 March.
 */
const spring = { year: 2024, month: 3, day: 5 };
/**
 * Hour and minute both have one digit, which shows how a language pads them.
 */
const morning = { hour: 7, minute: 5 };

function LanguageSwitch() {
  const { platform, settings } = useServices();
  const text = useText();
  const [failed, setFailed] = useState(false);
  // The select displays the notifier's value, not the option just tapped. When a change fails
  // before the notifier moves, the select therefore still names the language in use.
  const language = useValue(appLanguageNotifier);

  const choose = async (next: AppLanguage) => {
    // Clears the message of an earlier failure before the new attempt, so an alert on the page
    // belongs to the latest choice.
    setFailed(false);
    try {
      await setAppLanguage(next, settings.preferences, textsOn(platform.locale));
    } catch {
      // A failure ends here as an alert; the caller discards the promise, so nothing else would
      // handle a rejection.
      setFailed(true);
    }
  };
  // The options are drawn from `appLanguages` in its own order, which is what lets `selectedIndex`
  // serve as an index into that array. Sorting or filtering the options alone would choose the
  // wrong language.
  return (
    <>
      <select
        aria-label={text('languageTitle')}
        className={styles.switch}
        value={language}
        onChange={(event) => void choose(appLanguages[event.target.selectedIndex]!)}
      >
        {appLanguages.map((option) => (
          <option key={option}>{option}</option>
        ))}
      </select>
      {failed && <p role="alert">{text('networkOfflineRetry')}</p>}
    </>
  );
}

function LanguagesPage() {
  const text = useText();
  const { ink } = useSkin();
  const type = cssOf(appTextStyle(ink, { language: useTextLanguage(), size: 15, height: 1.6 }));
  const { year, month, day } = spring;
  // City names have a language code of their own, derived from the locale of the texts.
  const placeLanguage = placeNameLanguageCode(text.localeName);
  // The counts 0, 1, 2 and 21 reach different plural forms: English sets 1 apart, while Russian
  // gives 21 the same form as 1.
  return (
    <main className={styles.page} style={type}>
      <LanguageSwitch />
      <ul>
        {[0, 1, 2, 21].map((count) => (
          <li key={count}>{text('meCardsCast', { count })}</li>
        ))}
      </ul>
      <ul>
        <li>{text('dateDayMonthYear', { year, month: String(month), day })}</li>
        <li>{shortDay(text, spring)}</li>
        <li>
          {text('homeHintTermArrives', {
            termName: solarTermNameOf(text, '惊蛰'),
            time: wrapLtrIsolate(text, morning),
          })}
        </li>
        <li>
          <ChineseNames>{text('doubleHourName', { branch: 'zi' })}</ChineseNames>
        </li>
      </ul>
      <p>
        <RichText
          message="signInConsentReadAndAgree"
          values={{
            terms: <a href="#terms">{text('signInTermsDocumentName')}</a>,
            privacy: <a href="#privacy">{text('privacyPolicyTitle')}</a>,
          }}
        />
      </p>
      <ul className={styles.columns}>
        {cities.map((place) => (
          <li key={place.id}>{localizedCityName(place, placeLanguage)}</li>
        ))}
      </ul>
      <ol className={styles.columns}>
        {solarTerms.map(({ name }) => (
          <li key={name}>{solarTermNameOf(text, name)}</li>
        ))}
      </ol>
    </main>
  );
}

export default {
  id: 'languages',
  title: 'Languages',
  Component: LanguagesPage,
} satisfies CataloguePage;
