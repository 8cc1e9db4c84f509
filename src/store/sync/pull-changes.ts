import { ApiException } from '#backend/account/client/api-exception.ts';
import { type JsonObject, objectIn } from '#base/json.ts';
import { pageAtRest } from '#platform/page-rest.ts';
import { applyPulledPage, readCursor } from '../records/pulled-records.ts';
import { type RecordEntity, readableRecords, recordFromJson } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import { askBackend } from './backend-call.ts';
import { SyncStateError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const path = '/api/v3/records/changes';
const pageSize = 200;
const timeoutMs = 45_000;
const migrationRetries = 7;
const migrationRestMs = 150;

export interface ChangesPage {
  readonly records: readonly RecordEntity[];
  readonly cursor: string;
  readonly hasMore: boolean;
  /** How many could not be read. */
  readonly skipped: number;
}

export function parseChangesPage({ records, cursor, hasMore }: JsonObject): ChangesPage {
  const sent = Array.isArray(records) ? records : [];
  const read = readableRecords(sent, (element) => recordFromJson(objectIn(element) ?? {}));
  return {
    records: read,
    cursor: String(cursor ?? ''),
    hasMore: hasMore === true,
    skipped: sent.length - read.length,
  };
}

export interface PullListener {
  readonly tookIn: () => void;
  readonly skippedSome: () => void;
}

export interface PullParts extends Pick<SyncParts, 'client' | 'store'> {
  /** Does what screens would have to do with records that came, before they hear of them. */
  readonly getReady: (scope: string, records: readonly RecordEntity[]) => Promise<void>;
}

/** Takes in all that has changed at the server, and tells how many records came. */
export async function pullChanges(
  parts: PullParts,
  token: SyncPassToken,
  listener: PullListener,
): Promise<number> {
  const { store } = parts;
  const fetchPage = migrationPatience(parts, token);
  let cursor = await token.during(readCursor(store, token.recordScope));
  let total = 0;
  try {
    for (;;) {
      const page = await fetchPage(cursor);
      if (page.skipped > 0) listener.skippedSome();
      const { records, hasMore } = page;
      await takeIn(store, token, page, cursor);
      await token.during(parts.getReady(token.recordScope, records));
      if (!hasMore) await token.during(pageAtRest());
      store.tellWaitingNews({ isMoreComing: hasMore });
      if (records.length > 0) listener.tookIn();
      total += records.length;
      if (!hasMore) return total;
      if (page.cursor === cursor) throw new SyncStateError('non_advancing_cursor');
      cursor = page.cursor;
    }
  } finally {
    store.tellWaitingNews();
  }
}

/** What comes back from the database in one piece can hold up a frame. */
const pieceSize = 50;

/** Piece by piece: until the last one is in, the whole page would come again. */
async function takeIn(
  store: RecordStore,
  token: SyncPassToken,
  { records, cursor }: ChangesPage,
  lastCursor: string,
): Promise<void> {
  const options = { isToldLater: true };
  let rest = records;
  do {
    const piece = rest.slice(0, pieceSize);
    rest = rest.slice(pieceSize);
    const reached = rest.length > 0 ? lastCursor : cursor;
    await token.during(applyPulledPage(store, token.recordScope, piece, reached, options));
  } while (rest.length > 0);
}

/** Fetches pages, and gives the server some time to bring an account's records over. */
function migrationPatience({ client }: Pick<SyncParts, 'client'>, token: SyncPassToken) {
  let retries = 0;
  return async function fetchPage(cursor: string): Promise<ChangesPage> {
    const query = { limit: pageSize, ...(cursor && { since: cursor }) };
    try {
      return parseChangesPage(
        await askBackend(client, token, { method: 'GET', path, query, timeoutMs }),
      );
    } catch (error) {
      const isMigrating = error instanceof ApiException && error.code === 'migration_in_progress';
      if (!isMigrating || retries === migrationRetries) throw error;
      retries += 1;
      await token.during(new Promise((resolve) => setTimeout(resolve, migrationRestMs)));
      return fetchPage(cursor);
    }
  };
}
