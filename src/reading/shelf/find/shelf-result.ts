import type { Text } from '#l10n/text.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { SearchHit } from '#store/records/record-search.ts';
import {
  normalizedQuery,
  type ShelfFilter,
  shelfFilterAccepts,
  signMatchesQuery,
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

export function computeShelfResult(
  text: Text,
  shelf: readonly SignResult[],
  filter: ShelfFilter,
  readings: ScopeReadings,
): ShelfResult {
  const query = normalizedQuery(filter.query);
  const accepted = shelf.filter((sign) => shelfFilterAccepts(filter, sign, readings));
  const signs =
    query === '' ? accepted : accepted.filter((sign) => signMatchesQuery(text, sign, query));
  const byId = new Map(accepted.map((sign) => [sign.id, sign]));
  const hits = readings.search(query, byId).map((hit) => ({ hit, sign: byId.get(hit.signId)! }));
  const shown = new Set([...signs, ...hits.map(({ sign }) => sign)]);
  return { filter, signs, hits, shownCount: shown.size };
}

const sameItems = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a === b || (a.length === b.length && a.every((item, place) => item === b[place]));

const looksOf = (hits: readonly SignHit[]) => hits.map(({ hit }) => JSON.stringify(hit));

/** Both show the same, whatever was asked. */
export const showsTheSame = (a: ShelfResult, b: ShelfResult): boolean =>
  sameItems(a.signs, b.signs) && sameItems(looksOf(a.hits), looksOf(b.hits));
