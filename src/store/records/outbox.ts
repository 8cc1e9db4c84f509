import type { Connection, DatabaseAccess, Row, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { textOf } from './json.ts';
import { isCreator, type RecordCommand } from './record-command.ts';
import { type RecordEntity, recordToJson } from './record-entity.ts';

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
  for (const { sql, args } of creates && otherId ? [row, waiting] : [row])
    connection.run(sql, args);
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
): Statement {
  return insertRow('records_v3_outbox', {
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
  });
}

export function countQueued(database: DatabaseAccess, scope: string): Promise<number> {
  return countInState(database, scope, 'queued');
}

export function countConflicts(database: DatabaseAccess, scope: string): Promise<number> {
  return countInState(database, scope, 'conflict');
}

async function countInState(
  database: DatabaseAccess,
  scope: string,
  state: 'queued' | 'conflict',
): Promise<number> {
  const sql = 'SELECT COUNT(*) AS count FROM records_v3_outbox WHERE scope=? AND state=?';
  const [row] = await database.query(sql, [scope, state]);
  return Number(row?.count ?? 0);
}

/** Changes queued commands; `where` names them. */
export async function updateOutboxRows(
  transaction: DatabaseAccess,
  values: Row,
  where: Statement,
): Promise<void> {
  const changes = Object.keys(values).map((column) => `${column}=?`);
  const sql = `UPDATE records_v3_outbox SET ${changes.join(',')} WHERE ${where.sql}`;
  await transaction.run(sql, [...Object.values(values), ...(where.args ?? [])]);
}
