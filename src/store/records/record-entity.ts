import { isInstant, type JsonObject, objectIn, objectInText, textOf } from '#base/json.ts';
import type { Row } from '#platform/database.ts';
import type { RecordKind } from './record-kinds.ts';

/** A "purging" record is deleted here and waits for the server to agree. */
export type Lifecycle = 'active' | 'trashed' | 'purging' | 'purged';

/** Something the user keeps. Times are milliseconds since the epoch. */
export interface RecordEntity {
  readonly id: string;
  readonly kind: RecordKind;
  readonly schemaVersion: number;
  /** 0 until the server has taken the record. */
  readonly revision: number;
  readonly createdAt: number;
  readonly occurredAt: number;
  readonly updatedAt: number;
  readonly lifecycle: Lifecycle;
  readonly payload: JsonObject;
}

/** As logs name a record; what it says stays out of them. */
export const loggedRecord = ({ kind, id, revision, lifecycle }: RecordEntity): string =>
  `RecordEntity(${kind}, id: ${id}, rev: ${revision}, state: ${lifecycle})`;

export function isPurged(record: RecordEntity): boolean {
  return record.lifecycle === 'purged' || record.lifecycle === 'purging';
}

interface NewRecord {
  readonly id: string;
  readonly kind: RecordKind;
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

/** All that a record says of itself, beside its payload. */
type RecordHead = Omit<RecordEntity, 'payload'>;

/** Fails for what no record can hold. */
type ReadMember<Value> = (stored: unknown, name: string, before: Partial<RecordHead>) => Value;

const text: ReadMember<string> = (stored, name) => {
  if (typeof stored !== 'string') throw new TypeError(`A record's ${name} must be a text`);
  return stored;
};

const wholeNumber: ReadMember<number> = (stored, name) => {
  if (!isInstant(stored)) throw new TypeError(`A record's ${name} must be a number of a date`);
  return Math.trunc(stored);
};

const numberOr =
  (otherwise: number): ReadMember<number> =>
  (stored, name, before) =>
    wholeNumber(stored ?? otherwise, name, before);

const timeOrCreation: ReadMember<number> = (stored, name, before) =>
  wholeNumber(stored ?? before.createdAt, name, before);

/**
 * Every member of a record's head: its column in the table, and how it is read. JSON, rows and the
 * pieces in which a start loads them all follow this list and its order.
 */
const headMembers: {
  readonly [Name in keyof RecordHead]: readonly [
    column: string,
    read: ReadMember<RecordHead[Name]>,
  ];
} = {
  id: ['id', text],
  kind: ['kind', (stored, ...member) => text(stored, ...member) as RecordKind],
  schemaVersion: ['schema_version', numberOr(1)],
  revision: ['revision', numberOr(0)],
  createdAt: ['created_at', wholeNumber],
  occurredAt: ['occurred_at', timeOrCreation],
  updatedAt: ['updated_at', timeOrCreation],
  lifecycle: ['lifecycle', (stored) => (textOf(stored) ?? 'active') as Lifecycle],
};

const memberNames = Object.keys(headMembers) as (keyof RecordHead)[];
const readers: readonly ReadMember<unknown>[] = memberNames.map((name) => headMembers[name][1]);
export const headColumns = memberNames.map((name) => headMembers[name][0]);

/** The record's head as a list, in the order of its columns. */
export const headValues = (record: RecordHead) => memberNames.map((name) => record[name]);

/** What has all its members from the start is filled far quicker. */
const blankHead = Object.fromEntries(memberNames.map((name) => [name, undefined]));

/** Takes what stands in the columns, in their order. */
export function readHead(stored: readonly unknown[]): RecordHead {
  const head: Record<string, unknown> = { ...blankHead };
  memberNames.forEach((name, place) => {
    head[name] = readers[place]!(stored[place], name, head);
  });
  return head as unknown as RecordHead;
}

/** Hashes are taken over this form, and the server speaks it. */
export function recordToJson(record: RecordEntity): JsonObject {
  const head = memberNames.map((name) => [name, record[name]]);
  return { ...Object.fromEntries(head), payload: record.payload };
}

export function recordFromJson(json: JsonObject): RecordEntity {
  const head = readHead(memberNames.map((name) => json[name]));
  return { ...head, payload: objectIn(json.payload) ?? {} };
}

export interface RowMarks {
  /** A local change lies over what the server has. */
  readonly dirty?: boolean;
  readonly baseRevision?: number | undefined;
}

/** The columns by which a row is found. */
export const recordKey = ['scope', 'id'];

export function recordToRow(scope: string, record: RecordEntity, marks: RowMarks = {}): Row {
  const values = headValues(record);
  return {
    scope,
    ...Object.fromEntries(headColumns.map((column, place) => [column, values[place]!])),
    payload: JSON.stringify(record.payload),
    dirty: marks.dirty ? 1 : 0,
    base_revision: marks.baseRevision ?? null,
  };
}

export function decodeRecordRow(row: Row): RecordEntity {
  const head = readHead(headColumns.map((column) => row[column]));
  // A damaged payload reads as empty; the row keeps its text until the record is written again.
  return { ...head, payload: objectInText(row.payload) ?? {} };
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
