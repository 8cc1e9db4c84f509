/*
 * Decides in which language the picker names places and how a city and its country read in the
 * list. The tag from placePickerLanguage is what the other functions expect, so that search,
 * titles and subtitles agree.
 */
import { appLanguageForLocale } from '#l10n/app-language.ts';
import { languageCodeOf, placeNameLanguageCode } from '#l10n/content-language.ts';
import { cityNameForLanguage, italianPlaceName, localizedCityName } from '#l10n/names/places.ts';
import type { CityRecord } from '../location/city-index.ts';
import indonesianCountryNames from './indonesian-country-names.data.json' with { type: 'json' };

/** The tag by which the picker searches and names cities for a locale. */
export function placePickerLanguage(localeTag: string): string {
  const language = appLanguageForLocale(localeTag);
  // For zhHant the full locale tag decides; for the rest, the app language alone does.
  return language === 'zhHant' ? placeNameLanguageCode(localeTag) : languageCodeOf(language);
}

export function countryDisplayName(
  { country, countryCode }: Pick<CityRecord, 'country' | 'countryCode'>,
  languageTag: string,
): string {
  if (!country) return countryCode;
  if (languageTag === 'id') {
    return (indonesianCountryNames as Record<string, string>)[country.code] ?? country.name;
  }
  return languageTag === 'it'
    ? italianPlaceName(country.name)
    : cityNameForLanguage(country, languageTag);
}

/**
 * Empty parts are dropped, so a city without a region gets no stray dot.
 */
const joined = (...parts: readonly string[]): string => parts.filter(Boolean).join(' · ');

export interface ShownCity {
  readonly city: CityRecord;
  readonly title: string;
  readonly subtitle?: string | undefined;
}

/** Cities as they are told apart: those of one name say in the title where they lie. */
export function shownCities(cities: readonly CityRecord[], languageTag: string): ShownCity[] {
  // All titles are made first, since each is compared with the whole list. Two hits named
  // "Springfield" both become "Springfield · region · country" without a subtitle; a name that
  // occurs once keeps that text as its subtitle.
  const titles = cities.map((city) => localizedCityName(city, languageTag));
  return cities.map((city, place) => {
    const title = titles[place]!;
    const where = joined(city.region, countryDisplayName(city, languageTag));
    return titles.filter((other) => other === title).length > 1
      ? { city, title: joined(title, where) }
      : { city, title, subtitle: where };
  });
}
