import type { Row } from '#platform/database.ts';
import { isInstant, type JsonObject, objectIn, objectInText, textOf } from './json.ts';

/** A "purging" record is deleted here and waits for the server to agree. */
export type Lifecycle = 'active' | 'trashed' | 'purging' | 'purged';

/** Something the user keeps. Times are milliseconds since the epoch. */
export interface RecordEntity {
  readonly id: string;
  readonly kind: string;
  readonly schemaVersion: number;
  /** 0 until the server has taken the record. */
  readonly revision: number;
  readonly createdAt: number;
  readonly occurredAt: number;
  readonly updatedAt: number;
  readonly lifecycle: Lifecycle;
  readonly payload: JsonObject;
}

export function isPurged(record: RecordEntity): boolean {
  return record.lifecycle === 'purged' || record.lifecycle === 'purging';
}

interface NewRecord {
  readonly id: string;
  readonly kind: string;
  readonly payload: JsonObject;
  readonly occurredAt?: number | undefined;
}

export function newRecordEntity(record: NewRecord, nowMs: number): RecordEntity {
  const { id, kind, payload, occurredAt = nowMs } = record;
  return {
    id,
    kind,
    schemaVersion: 1,
    revision: 0,
    createdAt: occurredAt,
    occurredAt,
    updatedAt: nowMs,
    lifecycle: 'active',
    payload,
  };
}

/** Hashes are taken over this form, and the server speaks it. */
export function recordToJson(record: RecordEntity): JsonObject {
  const { id, kind, schemaVersion, revision, createdAt, occurredAt, updatedAt } = record;
  const { lifecycle, payload } = record;
  return {
    id,
    kind,
    schemaVersion,
    revision,
    createdAt,
    occurredAt,
    updatedAt,
    lifecycle,
    payload,
  };
}

export function recordFromJson(json: JsonObject): RecordEntity {
  const createdAt = wholeNumber(json.createdAt, 'createdAt');
  const orElse = (key: string, otherwise: number) =>
    json[key] == null ? otherwise : wholeNumber(json[key], key);
  return {
    id: requiredText(json.id, 'id'),
    kind: requiredText(json.kind, 'kind'),
    schemaVersion: orElse('schemaVersion', 1),
    revision: orElse('revision', 0),
    createdAt,
    occurredAt: orElse('occurredAt', createdAt),
    updatedAt: orElse('updatedAt', createdAt),
    lifecycle: (textOf(json.lifecycle) ?? 'active') as Lifecycle,
    payload: objectIn(json.payload) ?? {},
  };
}

function requiredText(value: unknown, name: string): string {
  if (typeof value !== 'string') throw new TypeError(`A record's ${name} must be a text`);
  return value;
}

function wholeNumber(value: unknown, name: string): number {
  if (!isInstant(value)) throw new TypeError(`A record's ${name} must be a number of a date`);
  return Math.trunc(value);
}

export interface RowMarks {
  /** A local change lies over what the server has. */
  readonly dirty?: boolean;
  readonly baseRevision?: number | undefined;
}

/** The columns by which a row is found. */
export const recordKey = ['scope', 'id'];

export function recordToRow(scope: string, record: RecordEntity, marks: RowMarks = {}): Row {
  return {
    scope,
    id: record.id,
    kind: record.kind,
    revision: record.revision,
    lifecycle: record.lifecycle,
    created_at: record.createdAt,
    occurred_at: record.occurredAt,
    updated_at: record.updatedAt,
    payload: JSON.stringify(record.payload),
    dirty: marks.dirty ? 1 : 0,
    base_revision: marks.baseRevision ?? null,
  };
}

export function decodeRecordRow(row: Row): RecordEntity {
  const createdAt = wholeNumber(row.created_at, 'created_at');
  const timeIn = (column: string) =>
    row[column] == null ? createdAt : wholeNumber(row[column], column);
  return {
    id: requiredText(row.id, 'id'),
    kind: requiredText(row.kind, 'kind'),
    schemaVersion: 1,
    revision: wholeNumber(row.revision, 'revision'),
    createdAt,
    occurredAt: timeIn('occurred_at'),
    updatedAt: timeIn('updated_at'),
    lifecycle: (textOf(row.lifecycle) ?? 'active') as Lifecycle,
    // A damaged payload reads as empty; the row keeps its text until the record is written again.
    payload: objectInText(row.payload) ?? {},
  };
}

/** The records of all sources that read: another costs no more than itself. */
export function readableRecords<Source>(
  sources: readonly Source[],
  read: (source: Source) => RecordEntity,
): RecordEntity[] {
  return sources.flatMap((source) => {
    try {
      return [read(source)];
    } catch {
      return [];
    }
  });
}

export function describeRecord({ kind, id, revision, lifecycle }: RecordEntity): string {
  return `RecordEntity(${kind}, id: ${id}, rev: ${revision}, state: ${lifecycle})`;
}
