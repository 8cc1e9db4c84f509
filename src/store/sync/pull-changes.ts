import { ApiException } from '#backend/account/client/api-exception.ts';
import { pause } from '#base/pause.ts';
import type { HttpResponse } from '#platform/http.ts';
import { pageAtRest } from '#platform/page-rest.ts';
import { readCursor } from '../records/pulled-records.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { callBackend } from './backend-call.ts';
import { SyncStateError, UnreadableAnswer } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const path = '/api/v3/records/changes';
const pageSize = 200;
const timeoutMs = 45_000;
const migrationRetries = 7;
const migrationRestMs = 150;

export interface PullListener {
  readonly tookIn: () => void;
  readonly skippedSome: () => void;
}

export interface PullParts extends Pick<SyncParts, 'client' | 'store'> {
  /** Does what screens would have to do with records that came, before they hear of them. */
  readonly getReady: (scope: string, records: readonly RecordEntity[]) => Promise<void>;
  /** Notes what waits here before a pull, and gives what has to follow it once it is whole. */
  readonly beginPull: (scope: string) => Promise<() => Promise<void>>;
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
      const { body } = await fetchPage(cursor);
      const page = await token.during(store.takeInAnswer(token.recordScope, body));
      if (page.cursor === undefined) throw new UnreadableAnswer();
      if (page.skipped > 0) listener.skippedSome();
      const { records, count, hasMore } = page;
      await token.during(parts.getReady(token.recordScope, records));
      if (!hasMore) await token.during(pageAtRest());
      store.tellWaitingNews({ isMoreComing: hasMore });
      if (count > 0) listener.tookIn();
      total += count;
      if (!hasMore) return total;
      if (page.cursor === cursor) throw new SyncStateError('non_advancing_cursor');
      cursor = page.cursor;
    }
  } finally {
    store.tellWaitingNews();
  }
}

/** Fetches pages, and gives the server some time to bring an account's records over. */
function migrationPatience({ client }: Pick<SyncParts, 'client'>, token: SyncPassToken) {
  let retries = 0;
  return async function fetchPage(cursor: string): Promise<HttpResponse> {
    const query = { limit: pageSize, ...(cursor && { since: cursor }) };
    try {
      return await callBackend(client, token, { method: 'GET', path, query, timeoutMs });
    } catch (error) {
      const isMigrating = error instanceof ApiException && error.code === 'migration_in_progress';
      if (!isMigrating || retries === migrationRetries) throw error;
      retries += 1;
      await token.during(pause(migrationRestMs));
      return fetchPage(cursor);
    }
  };
}
