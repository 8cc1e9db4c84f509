import type { Connection, DatabaseJobs } from '#platform/database.ts';
import { decodeRecordRow, type RecordEntity } from './record-entity.ts';
import { materializeBody } from './scope-records.ts';

const idsPerStatement = 500;

export interface LoadedScope {
  readonly raw: Map<string, RecordEntity>;
  readonly loaded: Map<string, RecordEntity>;
}

/** Every record by scope. Raw and loaded share what is the same, on the way between threads too. */
function loadRecords(connection: Connection): Map<string, LoadedScope> {
  const scopes = new Map<string, LoadedScope>();
  for (const row of connection.query('SELECT * FROM records_v3')) {
    const scope = String(row.scope);
    let records = scopes.get(scope);
    if (!records) {
      records = { raw: new Map(), loaded: new Map() };
      scopes.set(scope, records);
    }
    const record = decodeRecordRow(row);
    records.raw.set(record.id, record);
  }
  for (const { raw, loaded } of scopes.values())
    for (const record of raw.values()) loaded.set(record.id, materializeBody(raw, record));
  return scopes;
}

function readRecords(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): RecordEntity[] {
  const found: RecordEntity[] = [];
  for (let start = 0; start < ids.length; start += idsPerStatement) {
    const chunk = ids.slice(start, start + idsPerStatement);
    const places = chunk.map(() => '?').join(',');
    const sql = `SELECT * FROM records_v3 WHERE scope=? AND id IN (${places})`;
    found.push(...connection.query(sql, [scope, ...chunk]).map(decodeRecordRow));
  }
  return found;
}

/** What reads and parses records beside the database, so that a page is not kept waiting. */
export const recordJobs = { loadRecords, readRecords } satisfies DatabaseJobs;
