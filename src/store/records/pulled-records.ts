import type { Row, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { numberOf, textOf } from './json.ts';
import { isPurged, type RecordEntity, recordToJson } from './record-entity.ts';
import type { KnownRecords, QueuedRecord } from './record-jobs.ts';
import { metaRow } from './record-meta.ts';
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
    await applyServerRecords(writer, scope, records);
    const row = { scope, cursor, last_synced_at: store.now() };
    await writer.transaction.batch([insertRow('records_v3_sync', row)]);
  });
}

/** Merges copies of the server's with the last ones that came, and lays local changes over them. */
export async function applyServerRecords(
  { transaction, put }: RecordWriter,
  scope: string,
  records: readonly RecordEntity[],
): Promise<void> {
  const ids = [...new Set(records.map(({ id }) => id))];
  const page = new PulledPage(await transaction.ask<KnownRecords>('knownRecords', scope, ids));
  for (const record of records) page.take(record);
  const shown = [...page.shown.values()];
  await put(
    shown.filter(({ isDirty }) => isDirty).map(({ record }) => record),
    { dirty: true },
  );
  await put(shown.filter(({ isDirty }) => !isDirty).map(({ record }) => record));
  await transaction.batch([
    ...ids.map((id) => shadowRow(scope, page.shadows.get(id)!)),
    ...page.conflicts.flatMap((conflict) => conflictStatements(scope, conflict)),
  ]);
}

interface Conflict {
  readonly operationId: string;
  readonly local: RecordEntity;
  readonly remote: RecordEntity;
}

interface ShownRecord {
  readonly record: RecordEntity;
  /** A local change lies over what the server has. */
  readonly isDirty: boolean;
}

/** A page on its way in, kept in step with itself: a record may come twice. */
class PulledPage {
  readonly shown = new Map<string, ShownRecord>();
  readonly shadows: Map<string, RecordEntity>;
  readonly conflicts: Conflict[] = [];
  readonly #local: ReadonlyMap<string, RecordEntity>;
  readonly #queued = new Map<string, QueuedRecord[]>();

  constructor({ local, shadows, queued }: KnownRecords) {
    this.#local = new Map(local.map((record) => [record.id, record]));
    this.shadows = new Map(shadows.map((record) => [record.id, record]));
    for (const change of queued) {
      const others = this.#queued.get(change.record.id);
      if (others) others.push(change);
      else this.#queued.set(change.record.id, [change]);
    }
  }

  take(record: RecordEntity): void {
    const { id } = record;
    const shadow = this.shadows.get(id);
    const merged = shadow && isAhead(shadow, record) ? shadow : record;
    this.shadows.set(id, merged);
    const change = this.#pendingChange(merged);
    const local = this.shown.get(id)?.record ?? this.#local.get(id);
    this.shown.set(id, {
      record: change
        ? { ...change, revision: merged.revision }
        : local
          ? withLocalKeys(merged, local)
          : merged,
      isDirty: change !== undefined,
    });
  }

  /**
   * The record as the last queued command left it here. A command on something that the server has
   * deleted meanwhile becomes a conflict instead, and counts no longer.
   */
  #pendingChange(merged: RecordEntity): RecordEntity | undefined {
    let latest: RecordEntity | undefined;
    for (const { operationId, command, baseRevision, isPrepared, record } of this.#queued.get(
      merged.id,
    ) ?? []) {
      if (this.conflicts.some((conflict) => conflict.operationId === operationId)) continue;
      const restores = command === 'restore' || command === 'undo';
      const revives =
        restores && merged.lifecycle === 'trashed' && baseRevision === merged.revision;
      if (merged.lifecycle === 'active' || revives) latest = record;
      else if (!restores && command !== 'trash' && !isPrepared)
        this.conflicts.push({ operationId, local: record, remote: merged });
    }
    return latest;
  }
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

function shadowRow(scope: string, record: RecordEntity): Statement {
  const value = JSON.stringify(recordToJson(record));
  return insertRow('records_v3_shadow', { scope, id: record.id, value });
}

function conflictStatements(
  scope: string,
  { operationId, local, remote }: Conflict,
): readonly Statement[] {
  const conflict = { local: recordToJson(local), remote: recordToJson(remote) };
  return [
    metaRow(scope, `conflict:${operationId}`, conflict),
    {
      sql: `UPDATE records_v3_outbox SET state='conflict', last_error='remote_tombstone'
        WHERE scope=? AND operation_id=?`,
      args: [scope, operationId],
    },
  ];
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
