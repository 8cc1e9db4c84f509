import type { JsonObject } from '#base/json.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { EntryList } from './entry-index.ts';
import type { KeptEntry } from './kept-entry.ts';

export interface ShownCast {
  readonly entry: RecordEntity;
  readonly signId: string;
  readonly instantMs: number;
  /** The request as it was stored. */
  readonly input: JsonObject;
}

const hasTime = (kept: KeptEntry): kept is KeptEntry & ShownCast => kept.instantMs !== undefined;

/** What stands on the shelf, the newest cast first. */
export const shownCastsOf = ({ entries }: EntryList): readonly (KeptEntry & ShownCast)[] =>
  entries
    .filter(({ isOnShelf }) => isOnShelf)
    .filter(hasTime)
    .sort((a, b) => b.instantMs - a.instantMs);
