import type { Connection, Row } from '#platform/database.ts';
import { decodeRecordRow, type RecordEntity, readableRecords } from './record-entity.ts';

const idsPerStatement = 500;

export function rowsOf(
  connection: Connection,
  table: 'records_v3' | 'records_v3_shadow',
  scope: string,
  ids: readonly string[],
): Row[] {
  const found: Row[] = [];
  for (let start = 0; start < ids.length; start += idsPerStatement) {
    const chunk = ids.slice(start, start + idsPerStatement);
    const places = chunk.map(() => '?').join(',');
    const sql = `SELECT * FROM ${table} WHERE scope=? AND id IN (${places})`;
    found.push(...connection.query(sql, [scope, ...chunk]));
  }
  return found;
}

/** Those of the records that are there and read. */
export function readRecords(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): RecordEntity[] {
  return readableRecords(rowsOf(connection, 'records_v3', scope, ids), decodeRecordRow);
}
