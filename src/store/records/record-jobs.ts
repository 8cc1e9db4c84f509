import type { Connection, DatabaseJobs } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { decodeRecordRow, type RecordEntity, recordTextSql } from './record-entity.ts';

const idsPerStatement = 500;

/**
 * Every record, as one JSON text a scope. A page reads that several times faster than it takes over
 * the records themselves, and a start waits for it.
 */
function recordTexts(connection: Connection): Map<string, string> {
  const rows = connection.query(
    `SELECT scope, '[' || group_concat(${recordTextSql}) || ']' AS text
     FROM records_v3 GROUP BY scope`,
  );
  return new Map(rows.map(({ scope, text }) => [String(scope), String(text)]));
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

/** What is done beside the database, so that a page is not kept waiting. */
export const recordJobs = { upgradeSchema, recordTexts, readRecords } satisfies DatabaseJobs;
