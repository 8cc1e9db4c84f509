import type { Connection, DatabaseJobs } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { commitRecords } from './commit-records.ts';
import { readRecords } from './read-records.ts';
import {
  decodeRecordRow,
  type RecordEntity,
  readableRecords,
  recordTextSql,
} from './record-entity.ts';
import { takeInRecords } from './take-in-records.ts';

const decoder = new TextDecoder();

/** Rows that a page reads while the next ones are being put together. */
const pieceSize = 2500;

export interface RecordPiece {
  readonly text: string;
  /** What to ask for next; missing at the end. */
  readonly next: number | undefined;
}

/**
 * Records from a row on, as one JSON text. A page reads that several times faster than it takes over
 * the records themselves, and a start waits for it.
 */
function recordPiece(connection: Connection, after: number): RecordPiece {
  const [row] = connection.query(
    `SELECT CAST('[' || coalesce(group_concat(${recordTextSql}), '') || ']' AS BLOB) AS text,
       count(*) AS count, max(rowid) AS last
     FROM (SELECT rowid, * FROM records_v3 WHERE rowid > ? ORDER BY rowid LIMIT ${pieceSize})`,
    [after],
  );
  // As a text it would be searched for its end, byte by byte.
  const bytes = row?.text as unknown as Uint8Array;
  const isFull = row?.count === pieceSize;
  return { text: decoder.decode(bytes), next: isFull ? Number(row.last) : undefined };
}

/** The same, row by row, for when a damaged row spoils the text. */
function recordsRowByRow(connection: Connection): Map<string, RecordEntity[]> {
  const scopes = connection.query('SELECT DISTINCT scope FROM records_v3');
  return new Map(
    scopes.map(({ scope = null }) => {
      const rows = connection.query('SELECT * FROM records_v3 WHERE scope=?', [scope]);
      return [String(scope), readableRecords(rows, decodeRecordRow)];
    }),
  );
}

/** What is done beside the database, so that a page is not kept waiting. */
export const recordJobs = {
  upgradeSchema,
  recordPiece,
  recordsRowByRow,
  readRecords,
  takeInRecords,
  commitRecords,
} satisfies DatabaseJobs;
