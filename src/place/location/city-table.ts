import { onDemand } from '#base/on-demand.ts';
import { italianPlaceName, type PlaceNames } from '#l10n/names/places.ts';
import { foldCityName, withoutNameMarks } from './fold-city-name.ts';
import { type TextColumn, textColumn } from './text-column.ts';

export interface CountryRecord extends PlaceNames {
  /** As ISO 3166 has it: "DE". */
  readonly code: string;
}

/** Texts that many rows share. */
export interface SharedTexts {
  readonly values: readonly string[];
  readonly indexes: Uint16Array;
}

/**
 * What cities are searched by: the folded names of the largest city first, each name between line
 * breaks, so that one look through a single string finds them in their order.
 */
export interface CitySearchNames {
  readonly english: TextColumn;
  /** Second names in Latin letters. */
  readonly alternate: TextColumn;
  readonly chinese: TextColumn;
  readonly japanese: TextColumn;
  /** Only where Italians don't use the English name. */
  readonly italian: TextColumn;
}

/** All cities, column by column in the order of the file. */
export interface CityTable {
  readonly countries: readonly CountryRecord[];
  readonly ids: Int32Array;
  readonly latitudes: Float64Array;
  readonly longitudes: Float64Array;
  readonly populations: Int32Array;
  readonly zones: SharedTexts;
  readonly countryCodes: SharedTexts;
  readonly regions: SharedTexts;
  readonly names: TextColumn;
  readonly namesZh: TextColumn;
  readonly namesJa: TextColumn;
  readonly namesZhHant: TextColumn;
  readonly namesZhHk: TextColumn;
  /** Rows by city id; of two rows with one id the later is behind. */
  readonly rowsById: Uint32Array;
  /** Rows by population, the largest city first; `searchNames` follow this order. */
  readonly rowsByPopulation: Uint32Array;
  readonly searchNames: CitySearchNames;
}

const fewestFields = 12;
const mostFields = 14;

function parseCountries(text: string): CountryRecord[] {
  const countries = new Map<string, CountryRecord>();
  for (const line of text.split('\n').map((raw) => raw.trim())) {
    const fields = line.split('\t').map((field) => field.trim());
    if (line.startsWith('#') || fields.length < 2) continue;
    const [code = '', name = '', nameZh = '', nameJa = '', nameZhHant = '', nameZhHk = ''] = fields;
    countries.set(code, { code, name, nameZh, nameJa, nameZhHant, nameZhHk });
  }
  return [...countries.values()];
}

/** The fields of all city lines, column by column. */
function cityColumns(text: string): string[][] {
  const columns: string[][] = Array.from({ length: mostFields }, () => []);
  for (const line of text.split('\n')) {
    if (line === '' || line.startsWith('#') || line.startsWith('id\t')) continue;
    const fields = line.split('\t');
    if (fields.length < fewestFields || !/^\s*[+-]?\d+\s*$/.test(fields[0]!)) continue;
    for (let place = 0; place < mostFields; place++) {
      columns[place]!.push(fields[place]?.trim() ?? '');
    }
  }
  return columns;
}

/** `Int32Array.from` with a function would take five times as long. */
function numbersIn<Column extends Int32Array | Float64Array>(
  texts: readonly string[],
  numbers: Column,
): Column {
  for (let row = 0; row < texts.length; row++) numbers[row] = Number(texts[row]) || 0;
  return numbers;
}

function sharedTexts(texts: readonly string[]): SharedTexts {
  const places = new Map<string, number>();
  const indexes = new Uint16Array(texts.length);
  texts.forEach((text, row) => {
    const place = places.get(text) ?? places.size;
    if (place === places.size) places.set(text, place);
    indexes[row] = place;
  });
  return { values: [...places.keys()], indexes };
}

function italianNameIfOther(name: string): string {
  const italian = italianPlaceName(name);
  return italian === name ? '' : italian;
}

/** Reads the tables of cities and countries; see `tools/place/` for how they are made. */
export function parseCityTable(citiesText: string, countriesText: string): CityTable {
  const columns = cityColumns(citiesText);
  const column = (place: number) => columns[place]!;
  const size = column(0).length;
  const names = column(7);
  const namesZh = column(9);
  const namesJa = column(11);
  const namesZhHant = column(12);
  const namesZhHk = column(13);
  const ids = numbersIn(column(0), new Int32Array(size));
  const populations = numbersIn(column(6), new Int32Array(size));
  const inOrder = Uint32Array.from(ids, (_, row) => row);
  const rowsByPopulation = inOrder
    .slice()
    .sort((a, b) => populations[b]! - populations[a]! || a - b);

  const searchColumn = (...columns: readonly (readonly string[])[]): TextColumn => {
    const lines = Array.from(rowsByPopulation, (row) => {
      let line = '';
      for (const names of columns) {
        const name = withoutNameMarks(foldCityName(names[row]!));
        if (name !== '' && !line.endsWith(`\n${name}`)) line += `\n${name}`;
      }
      return line;
    });
    const { text, starts } = textColumn(lines);
    return { text: `${text}\n`, starts };
  };

  // Most of the work, and needless where nobody searches.
  const searchNames = onDemand(() => ({
    english: searchColumn(names),
    alternate: searchColumn(column(8)),
    chinese: searchColumn(namesZh, namesZhHant, namesZhHk),
    japanese: searchColumn(namesJa),
    italian: searchColumn(names.map(italianNameIfOther)),
  }));

  return {
    countries: parseCountries(countriesText),
    ids,
    latitudes: numbersIn(column(1), new Float64Array(size)),
    longitudes: numbersIn(column(2), new Float64Array(size)),
    populations,
    zones: sharedTexts(column(3)),
    countryCodes: sharedTexts(column(4)),
    regions: sharedTexts(column(5)),
    names: textColumn(names),
    namesZh: textColumn(namesZh),
    namesJa: textColumn(namesJa),
    namesZhHant: textColumn(namesZhHant),
    namesZhHk: textColumn(namesZhHk),
    rowsById: inOrder.slice().sort((a, b) => ids[a]! - ids[b]! || a - b),
    rowsByPopulation,
    get searchNames() {
      return searchNames();
    },
  };
}

/** Each line has a city's place in the order of population, then its names as they are searched. */
export function parseMoreNames(text: string, size: number): TextColumn {
  const lines = new Array<string>(size).fill('');
  for (const line of withoutNameMarks(text).split('\n')) {
    const end = line.indexOf('\t');
    if (end > 0) lines[Number(line.slice(0, end))] = line.slice(end).replaceAll('\t', '\n');
  }
  const column = textColumn(lines);
  return { text: `${column.text}\n`, starts: column.starts };
}

const isGzip = (bytes: Uint8Array): boolean => bytes[0] === 0x1f && bytes[1] === 0x8b;

/** The text of a file that may or may not be packed; a server may have unpacked it on the way. */
export async function readPackedText(bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  const plain = isGzip(bytes)
    ? await new Response(
        new Blob([bytes]).stream().pipeThrough(new DecompressionStream('gzip')),
      ).arrayBuffer()
    : bytes;
  return new TextDecoder('utf-8', { fatal: true }).decode(plain);
}
