import type { DatabaseAccess, Row, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { isCreator, type RecordCommand } from './record-command.ts';
import { type RecordEntity, recordToJson } from './record-entity.ts';

/** From a record's id to the queued commands on it, the newest first. */
type CommandsByRecord = Map<unknown, string[]>;

/** The commands that wait to be pushed, each after the one it builds on. */
export class Outbox {
  readonly #now: () => number;
  readonly #commands = new Map<string, CommandsByRecord>();

  constructor(now: () => number) {
    this.#now = now;
  }

  /** The overlay is what the command wrote here, to be laid over what the server sends. */
  async queue(
    transaction: DatabaseAccess,
    scope: string,
    command: RecordCommand,
    overlay: readonly RecordEntity[],
  ): Promise<void> {
    const { operationId, payload } = command;
    const byRecord = await this.#commandsByRecord(transaction, scope);
    const earlier = byRecord.get(payload.id) ?? [];
    while (earlier[0] !== undefined && !(await isQueued(transaction, scope, earlier[0])))
      earlier.shift();

    const dependsOn = isCreator(command) ? undefined : earlier[0];
    const row = outboxRow(scope, command, overlay, { createdAt: this.#now(), dependsOn });
    const oldest = isCreator(command) ? earlier.at(-1) : undefined;
    const waiting = oldest && {
      sql: 'UPDATE records_v3_outbox SET depends_on=? WHERE scope=? AND operation_id=?',
      args: [operationId, scope, oldest],
    };
    await transaction.batch(waiting ? [row, waiting] : [row]);
    byRecord.set(payload.id, [operationId, ...earlier.filter((id) => id !== operationId)]);
  }

  /** To be called when queued commands were changed in some other way. */
  forget(scope: string): void {
    this.#commands.delete(scope);
  }

  async #commandsByRecord(transaction: DatabaseAccess, scope: string): Promise<CommandsByRecord> {
    const known = this.#commands.get(scope);
    if (known) return known;
    const rows = await transaction.query(
      `SELECT operation_id, json_extract(payload, '$.id') AS record_id FROM records_v3_outbox
       WHERE scope=? AND state='queued' ORDER BY rowid DESC`,
      [scope],
    );
    const byRecord: CommandsByRecord = new Map();
    for (const { operation_id, record_id } of rows) {
      const commands = byRecord.get(record_id);
      if (commands) commands.push(String(operation_id));
      else byRecord.set(record_id, [String(operation_id)]);
    }
    this.#commands.set(scope, byRecord);
    return byRecord;
  }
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

async function isQueued(
  transaction: DatabaseAccess,
  scope: string,
  operationId: string,
): Promise<boolean> {
  const sql = "SELECT 1 FROM records_v3_outbox WHERE scope=? AND operation_id=? AND state='queued'";
  return (await transaction.query(sql, [scope, operationId])).length > 0;
}
