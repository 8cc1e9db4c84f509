/**
 * Writes `assets/geo/names/`: by what else people call the towns, for the search alone, one file a
 * script.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { CityIndex } from '../../src/place/location/city-index.ts';
import { parseCityTable, parseMoreNames } from '../../src/place/location/city-table.ts';
import { foldCityName } from '../../src/place/location/fold-city-name.ts';
import { type NameScript, nameScripts, scriptsIn } from '../../src/place/location/name-scripts.ts';
import { textInRow } from '../../src/place/location/text-column.ts';
import { searchCities } from '../../src/place/picker/city-search.ts';
import { debianPackage } from './debian-package.ts';
import { gettextCatalog } from './gettext-catalog.ts';
import { zoneCities } from './zone-cities.ts';

interface NamedTown {
  readonly id: string;
  readonly otherNames: readonly string[];
  readonly population: number;
}

/** The app's languages, as GeoNames and as CLDR call them. */
const languages = {
  ar: 'ar',
  de: 'de',
  en: 'en',
  es: 'es',
  fr: 'fr',
  hi: 'hi',
  id: 'id',
  it: 'it',
  ja: 'ja',
  ko: 'ko',
  nl: 'nl',
  pt: 'pt',
  ru: 'ru',
  th: 'th',
  tr: 'tr',
  vi: 'vi',
  zh: 'zh',
  zh_TW: 'zh-Hant',
  zh_HK: 'zh-Hant-HK',
} as const;

const folder = join(import.meta.dirname, '../../assets/geo/names');
/** In smaller towns most Latin names without a language are spellings that nobody uses. */
const wellKnownTown = 100_000;

/** Neither a code (MOW) nor a foreign name by its sound ("mo si ke"). */
const isLatinName = (name: string) => /^\p{Lu}/u.test(name) && /\p{Ll}/u.test(name);

function labelledNames(): readonly ReadonlyMap<string, string>[] {
  const source = debianPackage('libgeonames-common');
  return Object.keys(languages).map((language) =>
    gettextCatalog(join(source, `usr/share/locale/${language}/LC_MESSAGES/geonames.mo`)),
  );
}

/**
 * Gathers names from three sources, drops those that the search already knows, and writes the rest
 * by script. The towns must stand in the same order as the lines of the table, since a row number
 * of the parsed table is used to pick from both.
 */
export function writeMoreNames(
  towns: readonly NamedTown[],
  table: string,
  zoneOfCity: ReadonlyMap<string, string>,
): void {
  const index = new CityIndex(parseCityTable(table, ''));
  const { rowsByPopulation } = index.table;
  // Those that Italians alone are searched by are names for others, too.
  const { italian, ...searchNames } = index.table.searchNames;
  const labelled = labelledNames();
  const cldr = Object.values(languages).map(zoneCities);
  const lines = new Map<NameScript, string[]>(nameScripts.map((script) => [script, []]));
  let count = 0;

  // Here row is the line in the table and place the rank by population. The files carry the place
  // instead of an id, so they fit only the table they were made with.
  rowsByPopulation.forEach((row, place) => {
    const town = towns[row]!;
    const zone = zoneOfCity.get(town.id);
    // Names without Latin letters are kept for a town of any size; those with them need 100,000
    // people and a capital followed somewhere by a small letter.
    const unlabelled = town.otherNames.filter(
      (name) =>
        !scriptsIn(name).includes('latin') ||
        (town.population >= wellKnownTown && isLatinName(name)),
    );
    // Only a town that stands for a time zone has names from CLDR.
    const given = [
      ...labelled.map((names) => names.get(town.id)),
      ...(zone === undefined ? [] : cldr.map((names) => names.get(zone))),
      ...unlabelled,
    ];
    // The line breaks on both sides make this a match of whole names: "york" isn't taken as known
    // because of "new york".
    const known = Object.values(searchNames).map((column) => `${textInRow(column, place)}\n`);
    // Folding comes before the set, so spellings that fold alike count once. Tabs and line breaks
    // would split the columns and rows of the file.
    const names = new Set(
      given
        .map((name) => foldCityName(name ?? '').replace(/[\t\n]/g, ' '))
        .filter((name) => name !== '' && !known.some((text) => text.includes(`\n${name}\n`))),
    );
    for (const script of nameScripts) {
      // A name in several scripts goes into the file of its first one alone.
      const own = [...names].filter((name) => scriptsIn(name)[0] === script);
      if (own.length > 0) lines.get(script)!.push([place, ...own].join('\t'));
      count += own.length;
    }
  });

  mkdirSync(folder, { recursive: true });
  let size = 0;
  // A script without names still gets its file, though an empty one.
  for (const [script, own] of lines) {
    const text = own.join('\n');
    const packed = gzipSync(text, { level: 9 });
    size += packed.length;
    writeFileSync(join(folder, `${script}.tsv.gz`), packed);
    // The index takes in the new names too, so that the report below searches with them; it has to
    // run after this loop.
    index.moreNames.set(script, parseMoreNames(text, index.size));
  }
  process.stdout.write(`${count} further names, ${Math.round(size / 1024)} KB\n`);
  reportMissed(index, zoneOfCity);
}

/** CLDR's cities in every language, typed as it writes them, that aren't the first hit. */
function reportMissed(index: CityIndex, zoneOfCity: ReadonlyMap<string, string>): void {
  for (const language of new Set(Object.values(languages))) {
    const names = zoneCities(language);
    for (const [id, zone] of zoneOfCity) {
      const name = names.get(zone);
      const [first] = name === undefined ? [] : searchCities(index, name, language);
      // A zone that CLDR doesn't name in this language is passed over. The ids are text here and
      // numbers in the index, hence the conversion.
      if (name !== undefined && first?.id !== Number(id))
        process.stdout.write(`${language} ${name}: ${first?.name ?? 'nothing'}\n`);
    }
  }
}
