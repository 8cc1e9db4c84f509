/*
 * Puts a birth into words for one line, with as much as is known of it. The date grows from year
 * to month to day, then comes the time, and last the birthplace or, without one, the time zone.
 */
import { doubleHours, hourBranchOf } from '#calendar/double-hours.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { withDecimals } from '#l10n/decimals.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { type CityNames, localizedCityName } from '#l10n/names/places.ts';
import type { Text } from '#l10n/text.ts';
import { localizedDoubleHourName } from '#l10n/words/calendar-names.ts';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import type { CityIndex } from '#place/location/city-index.ts';
import type { Birthplace, NatalEntry } from '#store/birth/natal-entry.ts';

/** In Chinese the 市 goes that only says that it is a city: 北京, but 沙市. */
export function cityDisplayName(text: Text, city: CityNames): string {
  const language = placeNameLanguageCode(text.localeName);
  const name = localizedCityName(city, language);
  // The look-behind asks for two characters before 市: 北京市 has them and loses its last one, while
  // 沙市 has just one and stays whole.
  return language.startsWith('zh') ? name.replace(/(?<=..)市$/u, '') : name;
}

/** The city's name or, while the cities aren't there, its longitude. */
export function birthplaceLabel(
  text: Text,
  { cityId, lonE2 }: Birthplace,
  cities: CityIndex | undefined,
): string {
  const city = cities?.cityById(cityId);
  if (city) return cityDisplayName(text, city);
  // The longitude is kept in hundredths of a degree, and its sign becomes a word: -7400 gives 74
  // degrees west. Zero counts as east.
  const degrees = withDecimals(text, Math.abs(lonE2) / 100, 2);
  return text(lonE2 < 0 ? 'natalLongitudeWest' : 'natalLongitudeEast', { degrees });
}

/** What is known of a birth, in one line: "May 12, 1990 07:25 · Chengdu". */
export function birthMomentSummary(
  text: Text,
  entry: NatalEntry,
  cities: CityIndex | undefined,
): string {
  const { year, month, day, hour, timezone, birthplace } = entry;
  // The first part that is missing ends the line, so a day without a month isn't shown.
  if (month === undefined) return text('yearNumberLabel', { year });
  if (day === undefined) return text('natalMonthYear', { year, month: String(month) });
  const date = text('natalDayMonthYear', { year, month: String(month), day });
  // Compared with undefined, since hour 0 is midnight and not an unknown time.
  const when = hour === undefined ? date : `${date} ${timeText(text, hour, entry.minute)}`;
  // A birthplace goes before the time zone, which is then not mentioned.
  if (birthplace) return joinTexts(text, [when, birthplaceLabel(text, birthplace, cities)]);
  return timezone
    ? joinTexts(text, [when, text('placeTimeLabel', { place: timeZoneLabel(text, timezone) })])
    : when;
}

/**
 * Without a minute the hour stands for its whole double hour, and the name of that is given.
 * Minute 0 is a known one and gives a clock time.
 */
const timeText = (text: Text, hour: number, minute: number | undefined): string =>
  minute === undefined
    ? localizedDoubleHourName(text, doubleHours[hourBranchOf(hour)]!.name)
    : clockText(text, { hour, minute });
