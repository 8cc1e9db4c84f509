/*
 * Puts single city records together from a table that is stored column by column. Callers hold row
 * numbers or city ids: an id is first looked up in the table's sorted rows, and the record is then
 * built from that row. Records are made anew at each call, so two for the same city are equal but
 * not identical.
 */
import type { CityNames } from '#l10n/names/places.ts';
import type { CityTable, CountryRecord } from './city-table.ts';
import type { NameScript } from './name-scripts.ts';
import { type TextColumn, textInRow } from './text-column.ts';

export interface CityRecord extends CityNames {
  readonly latitude: number;
  readonly longitude: number;
  /** An IANA id. */
  readonly zone: string;
  readonly countryCode: string;
  /**
   * Undefined when the table of countries lacks the code.
   */
  readonly country: CountryRecord | undefined;
  /** The state or province, in English; often empty. */
  readonly region: string;
  readonly population: number;
}

/** The cities that the app knows. Rows are numbered in the order of the file. */
export class CityIndex {
  readonly table: CityTable;
  /** Further names to search by, never shown, as far as they were read; in order of population. */
  readonly moreNames = new Map<NameScript, TextColumn>();
  readonly #countries: ReadonlyMap<string, CountryRecord>;

  constructor(table: CityTable) {
    this.table = table;
    this.#countries = new Map(table.countries.map((country) => [country.code, country]));
  }

  get size(): number {
    return this.table.ids.length;
  }

  /**
   * The row has to be from 0 to `size` - 1. Zone, country code and region are stored once for many
   * rows, so they are reached through an index.
   */
  cityInRow(row: number): CityRecord {
    const { table } = this;
    const nameIn = (column: TextColumn) => textInRow(column, row);
    const countryCode = table.countryCodes.values[table.countryCodes.indexes[row]!]!;
    return {
      id: table.ids[row]!,
      latitude: table.latitudes[row]!,
      longitude: table.longitudes[row]!,
      zone: table.zones.values[table.zones.indexes[row]!]!,
      countryCode,
      country: this.#countries.get(countryCode),
      region: table.regions.values[table.regions.indexes[row]!]!,
      population: table.populations[row]!,
      name: nameIn(table.names),
      nameZh: nameIn(table.namesZh),
      nameJa: nameIn(table.namesJa),
      nameZhHant: nameIn(table.namesZhHant),
      nameZhHk: nameIn(table.namesZhHk),
    };
  }

  /**
   * Finds the first place behind all ids up to the wanted one, then looks one back; that way the
   * later of two equal ids wins. With ids 7, 7, 10 and a search for 7, `low` ends at 2 and place 1
   * is taken.
   */
  cityById(id: number | undefined): CityRecord | undefined {
    const { ids, rowsById } = this.table;
    if (id === undefined) return undefined;
    let low = 0;
    let high = rowsById.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (ids[rowsById[middle]!]! <= id) low = middle + 1;
      else high = middle;
    }
    // If the id is smaller than all others, or the table is empty, `low` is 0 and there is no row
    // at -1. A row that is found may still have a smaller id, hence the comparison.
    const row = rowsById[low - 1];
    return row !== undefined && ids[row] === id ? this.cityInRow(row) : undefined;
  }
}
