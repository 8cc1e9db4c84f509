import { sha256Hex } from '#base/digests.ts';
import { textOf } from '#base/json.ts';
import { glanceAt, type PayloadGlance } from './late-payload.ts';
import type { RecordEntity } from './record-entity.ts';

export type RecordMap = ReadonlyMap<string, RecordEntity>;
type RecordLookup = Pick<RecordMap, 'get'>;

/** Records that have changed, as readers saw them before. */
export type EarlierRecords = ReadonlyMap<string, RecordEntity | undefined>;

/** The records of one account scope, and which of them are put together from others. */
export interface ScopeRecords {
  /** As readers see them: with the bodies that stand in other records. */
  readonly loaded: Map<string, RecordEntity>;
  /** As they are stored, where readers see more. */
  readonly bare: Map<string, RecordEntity>;
  /** From a record to those built on it. */
  readonly dependents: Map<string, Set<string>>;
  readonly dependencies: Map<string, readonly string[]>;
  /** Of those that are others since somebody last asked. */
  earlier: Map<string, RecordEntity | undefined> | undefined;
}

export function scopeRecords(stored: Iterable<RecordEntity> = []): ScopeRecords {
  const records: ScopeRecords = {
    loaded: new Map(),
    bare: new Map(),
    dependents: new Map(),
    dependencies: new Map(),
    earlier: undefined,
  };
  for (const record of stored) putStored(records, record.id, record);
  showBodies(records);
  return records;
}

/**
 * Takes in a record as it is stored; without one, that it is gone. Its body and those of its
 * dependents have to be shown once all that changes is there.
 */
export function putStored(
  records: ScopeRecords,
  id: string,
  record: RecordEntity | undefined,
): void {
  records.bare.delete(id);
  noteEarlier(records, id);
  if (record) records.loaded.set(id, record);
  else records.loaded.delete(id);
  updateDependencyIndex(records, id, record);
}

function noteEarlier({ loaded, earlier }: ScopeRecords, id: string): void {
  if (earlier && !earlier.has(id)) earlier.set(id, loaded.get(id));
}

/** Notes which records the given one is put together from; without a record, that it is gone. */
function updateDependencyIndex(
  { dependents, dependencies }: ScopeRecords,
  id: string,
  record: RecordEntity | undefined,
): void {
  for (const source of dependencies.get(id) ?? []) {
    const others = dependents.get(source);
    others?.delete(id);
    if (others?.size === 0) dependents.delete(source);
  }
  dependencies.delete(id);
  const sources = record ? sourcesOf(glanceAt(record)) : [];
  if (sources.length === 0) return;
  dependencies.set(id, sources);
  for (const source of sources) {
    const others = dependents.get(source);
    if (others) others.add(id);
    else dependents.set(source, new Set([id]));
  }
}

/** The records that hold its body, or parts of it. */
export function sourcesOf({ bodyRevision, parts }: PayloadGlance): readonly string[] {
  const named = Array.isArray(parts) ? parts.map(String) : [];
  return typeof bodyRevision === 'string' ? [bodyRevision, ...named] : named;
}

export function showBodies(records: ScopeRecords): void {
  for (const id of records.dependencies.keys()) showBody(records, id);
}

export function showBody(records: ScopeRecords, id: string): void {
  const { loaded, bare, dependencies } = records;
  // The others are shown as they are stored, and their payloads may stay unread.
  if (!dependencies.has(id)) return;
  const stored = { get: (other: string) => bare.get(other) ?? loaded.get(other) };
  const record = stored.get(id);
  if (!record) return;
  const shown = materializeBody(stored, record);
  noteEarlier(records, id);
  loaded.set(id, shown);
  if (shown === record) bare.delete(id);
  else bare.set(id, record);
}

/** The ids, then everything built on them, near and far. */
export function withDependents(
  { dependents }: ScopeRecords,
  ids: Iterable<string>,
): ReadonlySet<string> {
  const found = new Set(ids);
  // A set hands out what is added while it is walked.
  for (const id of found) for (const dependent of dependents.get(id) ?? []) found.add(dependent);
  return found;
}

/** The record with its body, where that is kept in other records. */
function materializeBody(stored: RecordLookup, record: RecordEntity): RecordEntity {
  const { bodyRevision } = record.payload;
  const revision = typeof bodyRevision === 'string' ? stored.get(bodyRevision) : undefined;
  const source = revision?.payload ?? record.payload;
  const body = Array.isArray(source.parts)
    ? joinedParts(stored, source.parts, source.sha256)
    : textOf(revision?.payload.body);
  return body === undefined ? record : { ...record, payload: { ...record.payload, body } };
}

function joinedParts(
  stored: RecordLookup,
  parts: readonly unknown[],
  digest: unknown,
): string | undefined {
  const texts = parts.map((id) => stored.get(String(id))?.payload.body);
  if (!texts.every((text) => typeof text === 'string')) return undefined;
  const body = texts.join('');
  return digest == null || digest === sha256Hex(body) ? body : undefined;
}
