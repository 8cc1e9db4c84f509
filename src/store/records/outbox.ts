import { objectsInText, textOf } from '#base/json.ts';
import type { Connection, Database, DatabaseAccess, Row } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { entryIdOfCommand, recordIdOfCommand } from '../database/schema.ts';
import { noteGround } from './command-ground.ts';
import {
  commandFromOutboxRow,
  isCreator,
  orderOutboxCommands,
  type QueuedCommand,
  type RecordCommand,
} from './record-command.ts';
import { type RecordEntity, recordToJson } from './record-entity.ts';
import type { CommandName } from './record-kinds.ts';
import { noteUnderWay } from './under-way.ts';

/**
 * Lets a command wait to be pushed, after the last one on the same record. The overlay is what the
 * command wrote here, to be laid over what the server sends.
 */
export function queueOutboxCommand(
  connection: Connection,
  scope: string,
  command: RecordCommand,
  overlay: readonly RecordEntity[],
  createdAt: number,
): void {
  const { id } = command.payload;
  const creates = isCreator(command);
  const [other] = connection.query(
    `SELECT operation_id FROM records_v3_outbox
     WHERE scope=? AND ${recordIdOfCommand}=? AND state='queued'
     ORDER BY rowid ${creates ? 'ASC' : 'DESC'} LIMIT 1`,
    [scope, typeof id === 'string' ? id : null],
  );
  const otherId = textOf(other?.operation_id);
  const dependsOn = creates ? undefined : otherId;
  const row = outboxRow(scope, command, overlay, { createdAt, dependsOn });
  // What makes a record goes before whatever was queued on it already.
  const waiting = {
    sql: 'UPDATE records_v3_outbox SET depends_on=? WHERE scope=? AND operation_id=?',
    args: [command.operationId, scope, otherId ?? null],
  };
  const adding = insertRow('records_v3_outbox', row);
  for (const { sql, args } of creates && otherId ? [adding, waiting] : [adding])
    connection.run(sql, args);
  noteGround(connection, scope, command);
  noteUnderWay(connection, scope, command);
}

interface QueueMarks {
  readonly createdAt: number;
  /** The command that must be pushed first. */
  readonly dependsOn?: string | undefined;
}

export function outboxRow(
  scope: string,
  { operationId, command, baseRevision, payload }: RecordCommand,
  overlay: readonly RecordEntity[],
  { createdAt, dependsOn }: QueueMarks,
): Row {
  return {
    operation_id: operationId,
    scope,
    command,
    base_revision: baseRevision ?? null,
    payload: JSON.stringify(payload),
    created_at: createdAt,
    attempts: 0,
    last_error: null,
    state: 'queued',
    overlay: JSON.stringify(overlay.map(recordToJson)),
    depends_on: dependsOn ?? null,
  };
}

/** All that waits to be sent, in the order in which to send it. */
export async function listQueuedCommands(
  database: DatabaseAccess,
  scope: string,
): Promise<readonly RecordCommand[]> {
  const sql = `SELECT operation_id, command, base_revision, payload FROM records_v3_outbox
    WHERE scope=? AND state='queued' AND json_valid(payload) ORDER BY rowid`;
  const rows = await database.query(sql, [scope]);
  return orderOutboxCommands(rows.map(commandFromOutboxRow), Number.POSITIVE_INFINITY);
}

/** The command as it is by now; nothing once it doesn't wait any more. */
export function getQueuedCommand(
  database: Database,
  scope: string,
  operationId: string,
): Promise<QueuedCommand | undefined> {
  return database.change('takeQueuedCommand', scope, operationId);
}

/** The records that a command wrote here. */
export async function recordsOfCommand(
  database: DatabaseAccess,
  scope: string,
  operationId: string,
): Promise<readonly { readonly id: string }[]> {
  const sql = 'SELECT overlay FROM records_v3_outbox WHERE scope=? AND operation_id=?';
  const [row] = await database.query(sql, [scope, operationId]);
  return objectsInText(row?.overlay).flatMap(({ id }) => (typeof id === 'string' ? [{ id }] : []));
}

/** How much waits to be sent, and for how long already. */
export interface OutboxSummary {
  readonly queuedCount: number;
  readonly oldest: OldestCommand | undefined;
}

interface OldestCommand {
  readonly operationId: string;
  readonly command: string;
  readonly createdAt: number;
  readonly attempts: number;
  readonly lastError: string | undefined;
}

export const emptyOutbox: OutboxSummary = { queuedCount: 0, oldest: undefined };

export async function readOutboxSummary(
  database: DatabaseAccess,
  scope: string,
): Promise<OutboxSummary> {
  const sql = `SELECT operation_id, command, created_at, attempts, last_error,
      (SELECT COUNT(*) FROM records_v3_outbox WHERE scope=?1 AND state='queued') AS count
    FROM records_v3_outbox WHERE scope=?1 AND state='queued' ORDER BY created_at LIMIT 1`;
  const [row] = await database.query(sql, [scope]);
  if (!row) return emptyOutbox;
  const oldest = {
    operationId: String(row.operation_id),
    command: String(row.command),
    createdAt: Number(row.created_at),
    attempts: Number(row.attempts),
    lastError: textOf(row.last_error),
  };
  return { queuedCount: Number(row.count), oldest };
}

interface WaitingCommand {
  readonly command?: CommandName;
  /** Commands on what belongs to the record count as well. */
  readonly includeEntry?: boolean;
  readonly state?: 'queued' | 'conflict';
}

/** Whether something on the record has yet to reach the server, or was refused there. */
export async function hasOutboxCommandFor(
  database: DatabaseAccess,
  scope: string,
  recordId: string,
  { command, includeEntry = false, state = 'queued' }: WaitingCommand = {},
): Promise<boolean> {
  const sql = `SELECT 1 FROM records_v3_outbox AS outbox
    WHERE scope=?1 AND state=?2 AND json_valid(payload) AND (?3 IS NULL OR command=?3)
      AND (payload ->> 'id'=?4 OR (?5 AND payload ->> 'entryId'=?4)
        OR (command GLOB 'import_*' AND EXISTS (SELECT 1 FROM json_each(payload, '$.records')
          WHERE value ->> 'id'=?4)))
    LIMIT 1`;
  const args = [scope, state, command ?? null, recordId, includeEntry ? 1 : 0];
  return (await database.query(sql, args)).length > 0;
}

export async function countQueued(database: DatabaseAccess, scope: string): Promise<number> {
  const sql = "SELECT COUNT(*) AS count FROM records_v3_outbox WHERE scope=? AND state='queued'";
  const [row] = await database.query(sql, [scope]);
  return Number(row?.count ?? 0);
}

/** Those that somebody can still do something about: what was deleted for good has no quarrels. */
export async function countConflicts(database: DatabaseAccess, scope: string): Promise<number> {
  const sql = `
    WITH conflict AS (SELECT ${recordIdOfCommand} AS own_id, ${entryIdOfCommand} AS entry_id
      FROM records_v3_outbox WHERE scope=?1 AND state='conflict')
    SELECT COUNT(*) AS count FROM conflict WHERE NOT EXISTS (SELECT 1 FROM records_v3
      WHERE scope=?1 AND id IN (own_id, entry_id) AND lifecycle='purged')`;
  const [row] = await database.query(sql, [scope]);
  return Number(row?.count ?? 0);
}
