import type { DatabaseAccess, Row } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { type JsonObject, numberOf, objectIn, textOf } from './json.ts';
import {
  decodeRecordRow,
  isPurged,
  type RecordEntity,
  recordFromJson,
  recordToJson,
} from './record-entity.ts';
import { putMeta } from './record-meta.ts';
import type { RecordStore, RecordWriter } from './record-store.ts';

/** What only this device knows of a record; the server's copies come without. */
const localOnlyPayloadKeys = ['localPath', 'thumbnailPath', 'legacyActionId', 'remoteAssetId'];

/** Takes in a page of the server's changes; if that fails, the same page comes again. */
export function applyPulledPage(
  store: RecordStore,
  scope: string,
  records: readonly RecordEntity[],
  cursor: string,
): Promise<void> {
  return store.writeRecords(scope, async (writer) => {
    for (const record of records) await applyServerRecord(writer, scope, record);
    const row = { scope, cursor, last_synced_at: store.now() };
    await writer.transaction.batch([insertRow('records_v3_sync', row)]);
  });
}

/** Merges a copy of the server's with the last one that came, and lays local changes over it. */
export async function applyServerRecord(
  writer: RecordWriter,
  scope: string,
  record: RecordEntity,
): Promise<void> {
  const { transaction, put } = writer;
  const known = [scope, record.id];
  const [localRow] = await transaction.query(
    'SELECT * FROM records_v3 WHERE scope=? AND id=?',
    known,
  );
  const [shadowRow] = await transaction.query(
    'SELECT value FROM records_v3_shadow WHERE scope=? AND id=?',
    known,
  );
  const shadow = shadowRow && recordFromJson(JSON.parse(String(shadowRow.value)));
  const merged = shadow && isAhead(shadow, record) ? shadow : record;
  const value = JSON.stringify(recordToJson(merged));
  await transaction.batch([insertRow('records_v3_shadow', { scope, id: merged.id, value })]);

  const change = await pendingChange(transaction, scope, merged);
  if (change) await put([{ ...change, revision: merged.revision }], { dirty: true });
  else await put([localRow ? withLocalKeys(merged, decodeRecordRow(localRow)) : merged]);
}

/** Nothing goes back to an older revision, and nothing deleted comes to life again. */
function isAhead(shadow: RecordEntity, record: RecordEntity): boolean {
  return shadow.revision > record.revision || (isPurged(shadow) && !isPurged(record));
}

function withLocalKeys(merged: RecordEntity, local: RecordEntity): RecordEntity {
  if (merged.lifecycle !== 'active') return merged;
  const missing = localOnlyPayloadKeys.filter(
    (key) => local.payload[key] != null && merged.payload[key] == null,
  );
  const kept = Object.fromEntries(missing.map((key) => [key, local.payload[key]]));
  return { ...merged, payload: { ...merged.payload, ...kept } };
}

/**
 * The record as the last queued command left it here. A command on something that the server has
 * deleted meanwhile becomes a conflict instead.
 */
async function pendingChange(
  transaction: DatabaseAccess,
  scope: string,
  merged: RecordEntity,
): Promise<RecordEntity | undefined> {
  const queued = await transaction.query(
    `SELECT * FROM records_v3_outbox
     WHERE scope=? AND state='queued' AND instr(overlay, ?) > 0 ORDER BY rowid`,
    [scope, merged.id],
  );
  let latest: RecordEntity | undefined;
  for (const { operation_id, command, base_revision, overlay } of queued) {
    const restores = command === 'restore' || command === 'undo';
    const revives = restores && merged.lifecycle === 'trashed' && base_revision === merged.revision;
    for (const json of JSON.parse(String(overlay)) as JsonObject[]) {
      if (objectIn(json)?.id !== merged.id) continue;
      const written = recordFromJson(json);
      if (merged.lifecycle === 'active' || revives) latest = written;
      else if (!restores && command !== 'trash')
        await markConflict(transaction, scope, String(operation_id), written, merged);
    }
  }
  return latest;
}

async function markConflict(
  transaction: DatabaseAccess,
  scope: string,
  operationId: string,
  local: RecordEntity,
  remote: RecordEntity,
): Promise<void> {
  const prepared = await transaction.query(
    'SELECT key FROM records_v3_meta WHERE scope=? AND key=?',
    [scope, `prepared:${operationId}`],
  );
  if (prepared.length > 0) return;
  const conflict = { local: recordToJson(local), remote: recordToJson(remote) };
  await putMeta(transaction, scope, `conflict:${operationId}`, conflict);
  await transaction.run(
    `UPDATE records_v3_outbox SET state='conflict', last_error='remote_tombstone'
     WHERE scope=? AND operation_id=?`,
    [scope, operationId],
  );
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
