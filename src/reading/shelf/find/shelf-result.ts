import { NarrowingSearch } from '#base/narrowing-search.ts';
import { onDemand } from '#base/on-demand.ts';
import { sameItems } from '#base/same-items.ts';
import type { Text } from '#l10n/text.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { SearchHit } from '#store/records/record-search.ts';
import {
  normalizedQuery,
  type ShelfFilter,
  searchableText,
  shelfFilterAccepts,
} from './shelf-filter.ts';

export interface SignHit {
  readonly hit: SearchHit;
  readonly sign: SignResult;
}

/** What a filter leaves of the shelf. */
export interface ShelfResult {
  readonly filter: ShelfFilter;
  readonly signs: readonly SignResult[];
  /** Notes and messages that were found, each with its sign. */
  readonly hits: readonly SignHit[];
  /** The signs in either list. */
  readonly shownCount: number;
}

/** The signs of one sort, to be looked through letter by letter. */
export interface SearchableShelf {
  find(filter: ShelfFilter): ShelfResult;
  /** Prepares the search while there is time; tells whether it is done. */
  readAhead(hasTime: () => boolean): boolean;
}

export function searchableShelf(
  text: Text,
  shelf: readonly SignResult[],
  sort: Pick<ShelfFilter, 'kind' | 'method'>,
  readings: ScopeReadings,
): SearchableShelf {
  const accepted = shelf.filter((sign) => shelfFilterAccepts(sort, sign, readings));
  const byId = onDemand(() => new Map(accepted.map((sign) => [sign.id, sign])));
  const words = new NarrowingSearch(accepted, (sign) => searchableText(text, sign));
  const notes = onDemand(() => readings.openSearch(byId()));
  return {
    find(filter) {
      const query = normalizedQuery(filter.query);
      if (query === '') return { filter, signs: accepted, hits: [], shownCount: accepted.length };
      const signs = words.find(query);
      const found = notes().find(query);
      const hits = found.map((hit) => ({ hit, sign: byId().get(hit.signId)! }));
      const shown = new Set([...signs, ...hits.map(({ sign }) => sign)]);
      return { filter, signs, hits, shownCount: shown.size };
    },
    readAhead: (hasTime) => words.readAhead(hasTime) && notes().readAhead(hasTime),
  };
}

const looksOf = (hits: readonly SignHit[]) => hits.map(({ hit }) => JSON.stringify(hit));

/** Both show the same, whatever was asked. */
export const showsTheSame = (a: ShelfResult, b: ShelfResult): boolean =>
  sameItems(a.signs, b.signs) && sameItems(looksOf(a.hits), looksOf(b.hits));
