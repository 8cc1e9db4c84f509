import type { Row } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { numberOf, textOf } from './json.ts';
import type { RecordEntity } from './record-entity.ts';
import type { RecordStore, RecordWriter } from './record-store.ts';

/** Takes in a page of the server's changes; if that fails, the same page comes again. */
export function applyPulledPage(
  store: RecordStore,
  scope: string,
  records: readonly RecordEntity[],
  cursor: string,
): Promise<void> {
  return store.writeRecords(scope, async (writer) => {
    await applyServerRecords(writer, scope, records);
    const row = { scope, cursor, last_synced_at: store.now() };
    await writer.transaction.batch([insertRow('records_v3_sync', row)]);
  });
}

/** Merges the server's records into those kept here, beside the database. */
export async function applyServerRecords(
  { transaction, touch }: RecordWriter,
  scope: string,
  records: readonly RecordEntity[],
): Promise<void> {
  await transaction.ask('takeInRecords', scope, records);
  for (const { id } of records) touch(id);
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
