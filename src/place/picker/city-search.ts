import { thaiCityNames } from '#l10n/names/place-names.data.ts';
import { isThaiLocaleTag } from '#l10n/names/places.ts';
import type { CityIndex, CityRecord } from '../location/city-index.ts';
import type { CitySearchNames } from '../location/city-table.ts';
import { foldCityName, withoutNameMarks } from '../location/fold-city-name.ts';
import { scriptsIn } from '../location/name-scripts.ts';
import { rowAtPosition, type TextColumn } from '../location/text-column.ts';

const needleOf = (query: string): string => withoutNameMarks(foldCityName(query)).trim();

type NameGroup = Exclude<keyof CitySearchNames, 'italian'>;

const allGroups: readonly NameGroup[] = ['chinese', 'japanese', 'english', 'alternate'];

/** Whose own names a group holds, by the language's two letters. */
const ownGroups: Readonly<Partial<Record<string, NameGroup>>> = {
  en: 'english',
  ja: 'japanese',
  zh: 'chinese',
};

/** The names to look through for what was typed: those of the reader's language, then all others. */
function columnsFor(
  { table, moreNames }: CityIndex,
  needle: string,
  languageTag: string,
): readonly (readonly TextColumn[])[] {
  const ownGroup = ownGroups[languageTag.slice(0, 2).toLowerCase()];
  const isOwn = (group: NameGroup) => group === ownGroup;
  const columnsOf = (groups: readonly NameGroup[]) =>
    groups.map((group) => table.searchNames[group]);
  const more = scriptsIn(needle).flatMap((script) => moreNames.get(script) ?? []);
  return [
    columnsOf(allGroups.filter(isOwn)),
    [...columnsOf(allGroups.filter((group) => !isOwn(group))), ...more],
  ];
}

/** The places in the order of size of the first cities with a name that holds the pattern. */
function placesIn(
  column: TextColumn,
  pattern: string,
  limit: number,
  taken: ReadonlySet<number>,
): number[] {
  const places: number[] = [];
  let at = column.text.indexOf(pattern);
  while (at !== -1 && places.length < limit) {
    const place = rowAtPosition(column, at);
    if (!taken.has(place)) places.push(place);
    at = column.text.indexOf(pattern, column.starts[place + 1]);
  }
  return places;
}

/**
 * The best matches of a name: equal ones first, then beginnings, then parts; in each step those in
 * the reader's own language before all others, and large cities before small ones.
 */
function rankCityMatches(
  index: CityIndex,
  query: string,
  languageTag: string,
  limit = 20,
): CityRecord[] {
  const needle = needleOf(query);
  if (needle === '' || needle.includes('\n')) return [];
  const { rowsByPopulation } = index.table;
  const columns = columnsFor(index, needle, languageTag);
  const found = new Set<number>();
  for (const pattern of [`\n${needle}\n`, `\n${needle}`, needle]) {
    for (const group of columns) {
      const places = group.flatMap((column) =>
        placesIn(column, pattern, limit - found.size, found),
      );
      const bySize = new Set(places.sort((a, b) => a - b));
      for (const place of [...bySize].slice(0, limit - found.size)) found.add(place);
    }
  }
  return Array.from(found, (place) => index.cityInRow(rowsByPopulation[place]!));
}

const bySize = (a: CityRecord, b: CityRecord): number => b.population - a.population;

function thaiMatches(index: CityIndex, query: string): CityRecord[] {
  const needle = query.trim().toLowerCase();
  if (needle === '') return [];
  const rankOf = (city: CityRecord): number => {
    const name = thaiCityNames[city.id]!;
    return name === needle ? 0 : name.startsWith(needle) ? 1 : 2;
  };
  return Object.entries(thaiCityNames)
    .filter(([, name]) => name.includes(needle))
    .flatMap(([id]) => index.cityById(Number(id)) ?? [])
    .sort((a, b) => rankOf(a) - rankOf(b) || bySize(a, b));
}

/** Cities that Italians call by another name than the English, found by that name. */
function italianMatches(index: CityIndex, query: string): CityRecord[] {
  const needle = needleOf(query);
  if (needle === '') return [];
  const { searchNames, rowsByPopulation } = index.table;
  return placesIn(searchNames.italian, needle, Infinity, new Set()).map((place) =>
    index.cityInRow(rowsByPopulation[place]!),
  );
}

function withoutRepeats(cities: readonly CityRecord[]): CityRecord[] {
  return [...new Map(cities.map((city) => [city.id, city])).values()];
}

/** The cities that a typed name may mean, the likeliest first. */
export function searchCities(
  index: CityIndex,
  query: string,
  languageTag: string,
  limit = 20,
): CityRecord[] {
  if (isThaiLocaleTag(languageTag)) {
    const ranked = rankCityMatches(index, query, 'en', limit);
    return withoutRepeats([...thaiMatches(index, query), ...ranked]).slice(0, limit);
  }
  const ranked = rankCityMatches(index, query, languageTag, limit);
  return languageTag === 'it'
    ? withoutRepeats([...ranked, ...italianMatches(index, query)])
    : ranked;
}
