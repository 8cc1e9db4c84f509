import type { Connection, DatabaseJobs, Row } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { numberOf, objectInText, objectsInText } from './json.ts';
import {
  decodeRecordRow,
  type RecordEntity,
  readableRecords,
  recordFromJson,
  recordTextSql,
} from './record-entity.ts';

const idsPerStatement = 500;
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

function rowsOf(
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

function readRecords(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): RecordEntity[] {
  return readableRecords(rowsOf(connection, 'records_v3', scope, ids), decodeRecordRow);
}

/** A record as a queued command left it here. */
export interface QueuedRecord {
  readonly operationId: string;
  readonly command: string;
  readonly baseRevision: number | undefined;
  /** The command may have reached the server already. */
  readonly isPrepared: boolean;
  readonly record: RecordEntity;
}

/** What the device knows of records before a page of the server's is taken in. */
export interface KnownRecords {
  readonly local: readonly RecordEntity[];
  /** As the server last sent them. */
  readonly shadows: readonly RecordEntity[];
  /** In the order in which they were queued. */
  readonly queued: readonly QueuedRecord[];
}

function knownRecords(connection: Connection, scope: string, ids: readonly string[]): KnownRecords {
  const shadows = rowsOf(connection, 'records_v3_shadow', scope, ids);
  return {
    local: readRecords(connection, scope, ids),
    shadows: readableRecords(shadows, ({ value }) => recordFromJson(objectInText(value) ?? {})),
    queued: queuedRecords(connection, scope, ids),
  };
}

/** An import holds thousands of records, so they are chosen before they leave the database. */
const writtenSql = `SELECT json_group_array(json(value))
  FROM json_each(CASE WHEN json_valid(overlay) THEN overlay ELSE '[]' END)
  WHERE CASE WHEN type='object' THEN value ->> 'id' END IN (SELECT value FROM json_each(?))`;

function queuedRecords(
  connection: Connection,
  scope: string,
  ids: readonly string[],
): QueuedRecord[] {
  const commands = connection.query(
    `SELECT operation_id, command, base_revision, (${writtenSql}) AS written,
       EXISTS (SELECT 1 FROM records_v3_meta AS meta
         WHERE meta.scope=outbox.scope AND meta.key='prepared:' || operation_id) AS prepared
     FROM records_v3_outbox AS outbox WHERE scope=? AND state='queued' ORDER BY rowid`,
    [JSON.stringify(ids), scope],
  );
  return commands.flatMap(({ operation_id, command, base_revision, written, prepared }) =>
    readableRecords(objectsInText(written), recordFromJson).map((record) => ({
      operationId: String(operation_id),
      command: String(command),
      baseRevision: numberOf(base_revision),
      isPrepared: prepared === 1,
      record,
    })),
  );
}

/** What is done beside the database, so that a page is not kept waiting. */
export const recordJobs = {
  upgradeSchema,
  recordPiece,
  recordsRowByRow,
  readRecords,
  knownRecords,
} satisfies DatabaseJobs;
