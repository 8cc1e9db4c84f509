/*
 * Reads records by id within one scope. Rows are fetched in chunks and decoded, and readWithBodies
 * goes on to fetch the records that payloads draw on, round by round, until no new id turns up.
 */
import type { Connection, Row } from '#platform/database.ts';
import { decodeRecordRow, type RecordEntity, readableRecords } from './record-entity.ts';
import { scopeRecords, sourcesOf } from './scope-records.ts';

/**
 * Each id takes a bound parameter, and SQLite limits those per statement: 1200 ids go as 500, 500
 * and 200.
 */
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

/** The same as readers see them: with the bodies that stand in other records. */
export function readWithBodies(
  connection: Connection,
  scope: string,
  ids: readonly string[],
  readSome: typeof readRecords = readRecords,
): readonly RecordEntity[] {
  const read = readSome(connection, scope, ids);
  // Holds ids asked for, found or not, so records that name each other or a missing one can't keep
  // the loop going.
  const known = new Set(ids);
  for (let some = read; some.length > 0; ) {
    const sources = new Set(some.flatMap((record) => sourcesOf(record.payload)));
    const missing = [...sources].filter((id) => !known.has(id));
    for (const id of missing) known.add(id);
    some = readSome(connection, scope, missing);
    read.push(...some);
  }
  const { loaded } = scopeRecords(read);
  // Follows the order of ids; sources fetched only for their bodies are left out.
  return ids.flatMap((id) => loaded.get(id) ?? []);
}
