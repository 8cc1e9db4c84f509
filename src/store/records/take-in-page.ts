import { type JsonObject, objectInText, objectsInText } from '#base/json.ts';
import type { Connection, Row, SqlValue, Statement } from '#platform/database.ts';
import { insertRow, overwriteRows } from '../database/rows.ts';
import { forgetNotesEndedBy } from './forget-wordings.ts';
import { readRecords } from './read-records.ts';
import {
  isPurged,
  type RecordEntity,
  readableRecords,
  recordFromJson,
  recordKey,
  recordToJson,
  recordToRow,
} from './record-entity.ts';
import type { CommandName } from './record-kinds.ts';
import { metaRow, unclaim } from './record-meta.ts';
import { serverCopies, writeServerCopies } from './server-copies.ts';
import { endTextConflicts } from './text-conflicts.ts';

/** What only this device knows of a record; the server's copies come without. */
const localOnlyPayloadKeys = ['localPath', 'thumbnailPath', 'legacyActionId', 'remoteAssetId'];

/** Some of the server's changes, in their order. */
export interface PulledPage {
  readonly records: readonly RecordEntity[];
  /** Where the next page begins. */
  readonly cursor: string;
}

/** Takes in some of the server's changes, and gives the records as they are stored now. */
export function takeInPage(
  connection: Connection,
  scope: string,
  { records, cursor }: PulledPage,
  nowMs: number,
): RecordEntity[] {
  const row = insertRow('records_v3_sync', { scope, cursor, last_synced_at: nowMs });
  connection.run(row.sql, row.args);
  const unknown = unknownOf(connection, scope, records);
  endTextConflicts(connection, scope, unknown);
  return takeInCopies(connection, scope, unknown);
}

/**
 * Without those that are here in the same revision: what this device has sent comes back to it, and
 * what was written in a conflict would go.
 */
function unknownOf(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): readonly RecordEntity[] {
  const known = connection.query(
    `SELECT id, shadow.value ->> 'revision' AS revision
      FROM records_v3_shadow AS shadow JOIN records_v3 USING (scope, id)
      WHERE scope=? AND id IN (SELECT value FROM json_each(?)) AND json_valid(shadow.value)`,
    [scope, JSON.stringify(records.map(({ id }) => id))],
  );
  const revisions = new Map(known.map(({ id, revision }) => [id, revision]));
  return records.filter(({ id, revision }) => revisions.get(id) !== revision);
}

/**
 * Merges copies of the server's with the last ones that came, and lays local changes over them.
 * Gives the records as they are stored now.
 */
export function takeInCopies(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): RecordEntity[] {
  if (records.length === 0) return [];
  const merge = new PageMerge(connection, scope, [...new Set(records.map(({ id }) => id))]);
  for (const record of records) merge.take(record);
  const shown = [...merge.shown.values()];
  const rows = shown.map(({ record, isDirty }) => recordToRow(scope, record, { dirty: isDirty }));
  overwriteRows(connection, 'records_v3', recordKey, rows);
  const copies = [...merge.shown.keys()].map((id) => merge.shadows.get(id)!);
  writeServerCopies(connection, scope, copies);
  const conflicts = merge.conflicts.flatMap((conflict) => conflictStatements(scope, conflict));
  for (const { sql, args } of [...conflicts, unclaim(scope)]) connection.run(sql, args);
  const taken = shown.map(({ record }) => record);
  forgetNotesEndedBy(connection, taken);
  return taken;
}

const restores: ReadonlySet<CommandName> = new Set(['restore', 'undo'] as const);

/** Whoever removes what is gone already has no quarrel with anybody. */
const removes: ReadonlySet<CommandName> = new Set(['trash', 'purge'] as const);

/** A record as a queued command left it here. */
interface QueuedRecord {
  readonly operationId: string;
  readonly command: CommandName;
  /** The members that it changes, where it leaves the others alone. */
  readonly changes: JsonObject | undefined;
  /** The command may have reached the server already. */
  readonly isPrepared: boolean;
  readonly record: RecordEntity;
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
class PageMerge {
  readonly shown = new Map<string, ShownRecord>();
  /** As the server last sent them. */
  readonly shadows: Map<string, RecordEntity>;
  readonly conflicts: Conflict[] = [];
  readonly #local: ReadonlyMap<string, RecordEntity>;
  readonly #queued = new Map<string, QueuedRecord[]>();

  constructor(connection: Connection, scope: string, ids: readonly string[]) {
    const byId = (known: readonly RecordEntity[]) =>
      new Map(known.map((record) => [record.id, record]));
    this.#local = byId(readRecords(connection, scope, ids));
    this.shadows = byId(serverCopies(connection, scope, ids));
    for (const change of queuedRecords(connection, scope, ids)) {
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
    const isLiving = merged.lifecycle === 'active';
    for (const queued of this.#queued.get(merged.id) ?? []) {
      const { operationId, command, isPrepared, record } = queued;
      if (this.conflicts.some((conflict) => conflict.operationId === operationId)) continue;
      const revives = restores.has(command) && merged.lifecycle === 'trashed';
      if (isLiving || revives) latest = laidOver(latest ?? merged, queued);
      else if (!restores.has(command) && !removes.has(command) && !isPrepared)
        this.conflicts.push({ operationId, local: record, remote: merged });
    }
    return latest;
  }
}

/** What another device has changed beside it stays to be seen. */
const laidOver = (below: RecordEntity, { record, changes }: QueuedRecord): RecordEntity =>
  changes ? { ...record, payload: { ...below.payload, ...changes } } : record;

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

/** An import holds thousands of records, so they are chosen before they leave the database. */
const queuedSql = (overlay: string) => `
  SELECT operation_id, command,
    iif(command='update_entry' AND json_valid(payload), payload, NULL) AS changes,
    (SELECT json_group_array(json(value)) FROM jsonb_each(${overlay})
      WHERE CASE WHEN type='object' THEN value ->> 'id' END IN (SELECT value FROM json_each(?)))
      AS written,
    EXISTS (SELECT 1 FROM records_v3_meta AS meta
      WHERE meta.scope=outbox.scope AND meta.key='prepared:' || operation_id) AS prepared
  FROM records_v3_outbox AS outbox WHERE scope=? AND state='queued' ORDER BY rowid`;

function queuedCommands(connection: Connection, args: readonly SqlValue[]): readonly Row[] {
  try {
    return connection.query(queuedSql('overlay'), args);
  } catch {
    // To look for damage takes as long again as all the rest.
    const readable = "CASE WHEN json_valid(overlay) THEN overlay ELSE '[]' END";
    return connection.query(queuedSql(readable), args);
  }
}

function changesIn(payload: unknown): JsonObject | undefined {
  const { id, ...changes } = objectInText(payload) ?? {};
  return id === undefined ? undefined : changes;
}

function queuedRecords(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): QueuedRecord[] {
  const commands = queuedCommands(connection, [JSON.stringify(ids), scope]);
  return commands.flatMap(({ operation_id, command, changes, written, prepared }) =>
    readableRecords(objectsInText(written), recordFromJson).map((record) => ({
      operationId: String(operation_id),
      command: String(command) as CommandName,
      changes: changesIn(changes),
      isPrepared: prepared === 1,
      record,
    })),
  );
}
