import type { Connection, Row } from '#platform/database.ts';
import { overwriteRows } from '../database/rows.ts';
import { noteGround } from './command-ground.ts';
import { commandFromOutboxRow } from './record-command.ts';
import { type RecordEntity, recordKey, recordToRow } from './record-entity.ts';
import { unclaim } from './record-meta.ts';
import { noteUnderWay } from './under-way.ts';

/** Many records that nobody has had before. */
export interface NewRecords {
  readonly records: readonly RecordEntity[];
  /** Rows of the outbox, which tell the server of the records. */
  readonly commands: readonly Row[];
  /** What the server hears nothing of. */
  readonly quietRecords: readonly RecordEntity[];
}

/** Keeps them together with their commands, each statement made ready once. */
export function keepNewRecords(
  connection: Connection,
  scope: string,
  { records, commands, quietRecords }: NewRecords,
): RecordEntity[] {
  const write = (list: readonly RecordEntity[], dirty: boolean) => {
    const rows = list.map((record) => recordToRow(scope, record, { dirty }));
    overwriteRows(connection, 'records_v3', recordKey, rows);
  };
  write(quietRecords, false);
  write(records, true);
  overwriteRows(connection, 'records_v3_outbox', ['operation_id'], commands);
  for (const command of commands.map(commandFromOutboxRow)) {
    noteGround(connection, scope, command);
    noteUnderWay(connection, scope, command);
  }
  const { sql, args } = unclaim(scope);
  connection.run(sql, args);
  return [...quietRecords, ...records];
}
