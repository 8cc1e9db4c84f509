import { italianPlaceNames, thaiCityNames } from './place-names.data.ts';

/** The names of a city or country in the city index; those after the first may be empty. */
export interface PlaceNames {
  readonly name: string;
  readonly nameZh: string;
  readonly nameJa: string;
  readonly nameZhHant: string;
  readonly nameZhHk: string;
}

export interface CityNames extends PlaceNames {
  /** The GeoNames id. */
  readonly id: number;
}

export const isThaiLocaleTag = (tag: string): boolean => /^th([-_]|$)/i.test(tag);

/** Whether a lower-case tag takes the names written in Hong Kong. */
const usesHongKongCityName = (tag: string): boolean =>
  tag.startsWith('yue') || (tag.startsWith('zh') && /hk|mo/.test(tag));

/** Whether a lower-case tag takes names in Traditional characters. */
const usesTraditionalCityName = (tag: string): boolean =>
  usesHongKongCityName(tag) || (tag.startsWith('zh') && /hant|tw/.test(tag));

export function cityNameForLanguage(place: PlaceNames, languageTag: string): string {
  const tag = languageTag.toLowerCase();
  const { name, nameZh, nameJa, nameZhHant, nameZhHk } = place;
  if (usesHongKongCityName(tag)) return nameZhHk || nameZhHant || nameZh || name;
  if (usesTraditionalCityName(tag)) return nameZhHant || nameZh || name;
  if (tag.startsWith('zh')) return nameZh || name;
  if (tag.startsWith('ja')) return nameJa || name;
  return name;
}

/** The Italian name of a city or country, by its English one. */
export const italianPlaceName = (name: string): string => italianPlaceNames[name] ?? name;

/** A city's name as shown. The tag is that of `placeNameLanguageCode`. */
export function localizedCityName(city: CityNames, languageTag: string): string {
  if (isThaiLocaleTag(languageTag)) return thaiCityNames[city.id] ?? city.name;
  if (languageTag === 'it') return italianPlaceName(city.name);
  return cityNameForLanguage(city, languageTag);
}
