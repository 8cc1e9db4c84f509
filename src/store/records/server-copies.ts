/*
 * Keeps, for each scope, records as the server last sent them, apart from `records_v3`, where
 * local changes lie over them.
 */
import { objectInText } from '#base/json.ts';
import type { Connection, DatabaseAccess, Row } from '#platform/database.ts';
import { overwriteRows } from '../database/rows.ts';
import { rowsOf } from './read-records.ts';
import {
  type RecordEntity,
  readableRecords,
  recordFromJson,
  recordKey,
  recordToJson,
} from './record-entity.ts';

/** The last copies that the server is known to have. */
export function serverCopies(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): RecordEntity[] {
  const rows = rowsOf(connection, 'records_v3_shadow', scope, ids);
  // Text that holds no object is read as `{}`. Unreadable rows can drop out, so match the result
  // by id, not by position.
  return readableRecords(rows, ({ value }) => recordFromJson(objectInText(value) ?? {}));
}

/** One of them, for whoever isn't beside the data. */
export async function serverCopyOf(
  { database }: { readonly database: DatabaseAccess },
  scope: string,
  id: string,
): Promise<RecordEntity | undefined> {
  const [copy] = await database.ask<readonly RecordEntity[]>('serverCopies', scope, [id]);
  return copy;
}

/**
 * SQL elsewhere reads `revision` and `payload.title` straight out of `value`, so the JSON must
 * keep these names.
 */
const shadowRow = (scope: string, record: RecordEntity): Row => ({
  scope,
  id: record.id,
  value: JSON.stringify(recordToJson(record)),
});

/**
 * No revisions are compared here: `takeInCopies` merges first, so that an older copy doesn't
 * replace a newer one.
 */
export function writeServerCopies(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): void {
  const rows = records.map((record) => shadowRow(scope, record));
  overwriteRows(connection, 'records_v3_shadow', recordKey, rows);
}
