import type { Connection, DatabaseJobs } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { commitRecords } from './commit-records.ts';
import { readRecords } from './read-records.ts';
import { decodeRecordRow, type RecordEntity, readableRecords } from './record-entity.ts';
import { recordPiece } from './record-pieces.ts';
import { takeInRecords } from './take-in-records.ts';

/** All records row by row, for when a damaged one spoils its piece. */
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
