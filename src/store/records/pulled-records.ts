import { numberOf, textOf } from '#base/json.ts';
import type { Row } from '#platform/database.ts';
import type { RecordEntity } from './record-entity.ts';
import type { RecordStore } from './record-store.ts';
import type { PulledPage } from './take-in-page.ts';

/** Takes in some of the server's changes; if that fails, they come again. */
export function applyPulledPage(
  store: RecordStore,
  scope: string,
  records: readonly RecordEntity[],
  cursor: string,
): Promise<void> {
  const page: PulledPage = { records, cursor };
  return store.changeRecords('takeInPage', scope, page);
}

/** How far the server's changes were taken in; empty for a scope that was never synced. */
export async function readCursor(store: RecordStore, scope: string): Promise<string> {
  return textOf((await syncRow(store, scope))?.cursor) ?? '';
}

export async function lastSyncedAt(store: RecordStore, scope: string): Promise<number | undefined> {
  return numberOf((await syncRow(store, scope))?.last_synced_at);
}

async function syncRow({ database }: RecordStore, scope: string): Promise<Row | undefined> {
  const sql = 'SELECT * FROM records_v3_sync WHERE scope = ? LIMIT 1';
  return (await database.query(sql, [scope]))[0];
}
