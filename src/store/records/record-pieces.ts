import { concatBytes } from '@noble/hashes/utils.js';
import { objectIn } from '#base/json.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import type { Connection } from '#platform/database.ts';
import { withLatePayload } from './late-payload.ts';
import {
  decodeRecordRow,
  headColumns,
  headValues,
  type RecordEntity,
  readableRecords,
  readHead,
} from './record-entity.ts';

/** Records on their way to the page, which takes over bytes far quicker than the records themselves. */
export interface PackedRecords {
  /** A JSON text with a list for each row. */
  readonly rows: Uint8Array;
  /** The payloads that are read late, one after the other. */
  readonly latePayloads: Uint8Array;
}

/** Some of all records. */
export interface RecordPiece extends PackedRecords {
  /** The row before its first. */
  readonly after: number;
  /** What to ask for next; missing at the end. */
  readonly next: number | undefined;
}

/** More than a megabyte of text at once would take a browser several times as long. */
const pieceSize = 1000;

const rowsOfPiece = `records_v3 WHERE rowid > ? ORDER BY rowid LIMIT ${pieceSize}`;

/**
 * Sign snapshots are three quarters of all text, and hardly one of them is ever looked into: of
 * those the rows have a glance.
 */
const pieceSql = `
  SELECT
    CAST('[' || coalesce(group_concat('['
      || json_array(scope, ${headColumns.join(', ')}) || ','
      || iif(kind = 'sign_snapshot',
        json_extract(payload, '$.entryId', '$.input', '$.result.reading')
          || ',' || octet_length(payload),
        payload)
      || ']'), '') || ']' AS BLOB) AS rows,
    CAST(coalesce(group_concat(payload, '') FILTER (WHERE kind = 'sign_snapshot'), '') AS BLOB)
      AS latePayloads,
    count(*) AS count,
    max(rowid) AS last
  FROM (SELECT rowid, * FROM ${rowsOfPiece})`;

const nextAfter = (count: number, last: unknown): number | undefined =>
  count === pieceSize ? Number(last) : undefined;

/** Records from a row on. */
export function recordPiece(connection: Connection, after: number): RecordPiece {
  try {
    const [row] = connection.query(pieceSql, [after]);
    const { count, last, ...bytes } = row!;
    const next = nextAfter(Number(count), last);
    return { ...(bytes as unknown as Pick<RecordPiece, 'rows' | 'latePayloads'>), after, next };
  } catch {
    return readablePiece(connection, after);
  }
}

/** The same piece, row by row: without those that are damaged, which stay as they are. */
export function readablePiece(connection: Connection, after: number): RecordPiece {
  console.warn('Some records are read one by one, since one of them is damaged');
  const rows = connection.query(`SELECT rowid, * FROM ${rowsOfPiece}`, [after]);
  const readable = rows.flatMap((row) =>
    readableRecords([row], decodeRecordRow).map(
      (record): PieceRow => [[String(row.scope), ...headValues(record)], record.payload],
    ),
  );
  return {
    after,
    rows: utf8Bytes(JSON.stringify(readable)),
    latePayloads: new Uint8Array(),
    next: nextAfter(rows.length, rows.at(-1)?.rowid),
  };
}

type Columns = readonly [scope: string, ...head: unknown[]];

type PieceRow =
  | readonly [Columns, payload: unknown]
  | readonly [Columns, glance: readonly unknown[], lateLength: number];

/** Packs records that a job has changed, as they are stored then. */
export function packRecords(scope: string, records: readonly RecordEntity[]): PackedRecords {
  const late: Uint8Array[] = [];
  const rows = records.map((record): PieceRow => {
    const { kind, payload } = record;
    const columns: Columns = [scope, ...headValues(record)];
    if (kind !== 'sign_snapshot') return [columns, payload];
    const bytes = utf8Bytes(JSON.stringify(payload));
    late.push(bytes);
    const { entryId, input, result } = payload;
    return [columns, [entryId, input, objectIn(result)?.reading], bytes.length];
  });
  return { rows: utf8Bytes(JSON.stringify(rows)), latePayloads: concatBytes(...late) };
}

const decoder = new TextDecoder();

/** The records of a piece, each with its scope; fails if one of them is damaged. */
export function recordsInPiece(piece: PackedRecords): readonly (readonly [string, RecordEntity])[] {
  const rows: readonly PieceRow[] = JSON.parse(decoder.decode(piece.rows));
  let lateEnd = 0;
  return rows.map(([[scope, ...head], content, lateLength]) => {
    const record = readHead(head);
    if (lateLength === undefined) {
      const payload = objectIn(content);
      if (!payload) throw new TypeError('A record is damaged');
      return [scope, { ...record, payload }];
    }
    const [entryId, input, reading] = content as readonly unknown[];
    const lateStart = lateEnd;
    lateEnd += lateLength;
    const text = piece.latePayloads.subarray(lateStart, lateEnd);
    return [scope, withLatePayload(record, text, { entryId, input, result: { reading } })];
  });
}
