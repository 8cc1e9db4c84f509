/*
 * Gives each locale its table of names, in groups such as animals, stars and time zones. The
 * English and Chinese tables are built once, when the module loads, and later ones build on
 * earlier ones, so their order matters. For other locales a table is put together at each call:
 * names from the language's file, then names from code or data, all laid over English.
 */
import { nayinNames } from '#calendar/sexagenary.ts';
import type { LocaleName } from '../locales.ts';
import { convertHanScript } from '../names/han-script.ts';
import { italianPlaceName } from '../names/places.ts';
import type { LanguageWords, Named, Words } from '../words/words.ts';
import { indonesianZoneNames, zoneNameTable } from '../words/zone-name-table.ts';
import {
  arZoneNames,
  hiZoneNames,
  jaZoneNames,
  koZoneNames,
  ruZoneNames,
  thZoneNames,
  trZoneNames,
  viZoneNames,
} from '../words/zone-names.data.ts';
import { checkIds, folderOf, givenTexts, type TextTree } from './text-folders.ts';

const zonesNamed = (name: (english: string) => string): Named =>
  Object.fromEntries(zoneNameTable.map(({ id: zone, english }) => [zone, name(english)]));

/**
 * The file has no groups for year animals and zones; the next line adds them.
 */
const en = givenTexts('en', 'names') as unknown as Omit<Words, 'yearAnimals' | 'zones'>;
/**
 * `yearAnimals` must be present though it is empty: `overEnglish` walks the groups of this table,
 * and one that is absent here would be lost from the result.
 */
const english: Words = { ...en, yearAnimals: {}, zones: zonesNamed((name) => name) };

const starNames = Object.keys(en.nineStars);
/**
 * The short form is the first two characters of the full name.
 */
const shortStarNames = starNames.map((name) => name.slice(0, 2));

/** Besides the English names a language may have short ones for the stars, and others for years. */
const knownNames: readonly TextTree[] = [
  givenTexts('en', 'names'),
  { nineStars: Object.fromEntries(shortStarNames.map((name) => [name, name])) },
  { yearAnimals: en.animals },
];

/**
 * A language without a file gives an empty tree, which passes the check. A name with an unknown id
 * throws, for `zh-Hans` already while the module loads.
 */
function namesIn(folder: string): LanguageWords {
  const names = givenTexts(folder, 'names');
  checkIds(names, knownNames, folder, 'names');
  return names as LanguageWords;
}

/** Simplified Chinese: every name stands for itself. */
const simplified: Words = {
  animals: {},
  yearAnimals: {},
  nayin: {},
  nineStars: {},
  pentads: {},
  ...(namesIn('zh-Hans') as Pick<Words, 'pentadOrdinals'>),
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.simplified])),
};

/**
 * The names as given stay the keys; only the values are converted.
 */
const inTraditional = (names: Iterable<string>): Named =>
  Object.fromEntries([...names].map((name) => [name, convertHanScript('zhHant', name)]));

/**
 * The four animals written out stand after the converted ones, so they win. Stars are entered
 * under both their full and their short names.
 */
const traditional: Words = {
  animals: { ...inTraditional(Object.keys(en.animals)), 龙: '龍', 马: '馬', 鸡: '雞', 猪: '豬' },
  yearAnimals: {},
  nayin: inTraditional(nayinNames),
  nineStars: inTraditional([...starNames, ...shortStarNames]),
  pentads: inTraditional(Object.keys(en.pentads)),
  pentadOrdinals: simplified.pentadOrdinals,
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.traditional])),
};

/**
 * Only the zones differ from the Traditional table.
 */
const hongKong: Words = {
  ...traditional,
  zones: Object.fromEntries(zoneNameTable.map((zone) => [zone.id, zone.hongKong])),
};

/** English wherever the language has no name of its own yet. */
function overEnglish(words: LanguageWords): Words {
  const groups = Object.entries(english).map(([group, names]) => {
    const own = words[group as keyof Words];
    // A list is taken whole, either the language's own or the English one. Other groups are merged
    // name by name, and a group the language lacks adds nothing.
    return [group, Array.isArray(names) ? (own ?? names) : { ...names, ...own }];
  });
  return Object.fromEntries(groups) as unknown as Words;
}

/**
 * These groups come from code and data, not from the language's file of names.
 */
const madeNames: Partial<Record<LocaleName, LanguageWords>> = {
  ar: { zones: arZoneNames },
  hi: { zones: hiZoneNames },
  id: { zones: indonesianZoneNames },
  it: { zones: zonesNamed(italianPlaceName) },
  ja: { zones: jaZoneNames },
  ko: { zones: koZoneNames },
  ru: { zones: ruZoneNames },
  th: { zones: thZoneNames },
  tr: { zones: trZoneNames },
  vi: { zones: viZoneNames },
};

export function wordsOf(localeName: LocaleName): Words {
  if (localeName === 'zh') return simplified;
  if (localeName === 'zh_Hant') return traditional;
  if (localeName === 'zh_Hant_HK') return hongKong;
  // The spread works on entire groups: `zones` from `madeNames` would replace a group of that
  // name, not merge with it. A locale without an entry there keeps the English zones.
  return overEnglish({ ...namesIn(folderOf(localeName)), ...madeNames[localeName] });
}
