import { sha256Hex } from '#base/digests.ts';
import { type JsonObject, textOf } from './json.ts';
import type { RecordEntity } from './record-entity.ts';

export type RecordMap = ReadonlyMap<string, RecordEntity>;
type RecordLookup = Pick<RecordMap, 'get'>;

/** The records of one account scope, and which of them are put together from others. */
export interface ScopeRecords {
  /** As they are stored. */
  readonly raw: Map<string, RecordEntity>;
  /** As readers see them: with the bodies that stand in other records. */
  readonly loaded: Map<string, RecordEntity>;
  /** From a record to those built on it. */
  readonly dependents: Map<string, Set<string>>;
  readonly dependencies: Map<string, ReadonlySet<string>>;
}

export function scopeRecords(stored: readonly RecordEntity[] = []): ScopeRecords {
  const raw = new Map(stored.map((record) => [record.id, record]));
  const records = { raw, loaded: new Map(raw), dependents: new Map(), dependencies: new Map() };
  for (const record of stored) updateDependencyIndex(records, record.id, record);
  for (const id of records.dependencies.keys()) {
    const record = raw.get(id);
    if (record) records.loaded.set(id, materializeBody(raw, record));
  }
  return records;
}

/** Notes which records the given one is put together from; without a record, that it is gone. */
export function updateDependencyIndex(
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
  const sources = record ? sourcesOf(record.payload) : [];
  if (sources.length === 0) return;
  dependencies.set(id, new Set(sources));
  for (const source of sources) {
    const others = dependents.get(source);
    if (others) others.add(id);
    else dependents.set(source, new Set([id]));
  }
}

function sourcesOf({ bodyRevision, parts }: JsonObject): string[] {
  const named = Array.isArray(parts) ? parts.map(String) : [];
  return typeof bodyRevision === 'string' ? [bodyRevision, ...named] : named;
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
export function materializeBody(raw: RecordLookup, record: RecordEntity): RecordEntity {
  const { bodyRevision } = record.payload;
  const revision = typeof bodyRevision === 'string' ? raw.get(bodyRevision) : undefined;
  const source = revision?.payload ?? record.payload;
  const body = Array.isArray(source.parts)
    ? joinedParts(raw, source.parts, source.sha256)
    : textOf(revision?.payload.body);
  return body === undefined ? record : { ...record, payload: { ...record.payload, body } };
}

function joinedParts(
  raw: RecordLookup,
  parts: readonly unknown[],
  digest: unknown,
): string | undefined {
  const texts = parts.map((id) => raw.get(String(id))?.payload.body);
  if (!texts.every((text) => typeof text === 'string')) return undefined;
  const body = texts.join('');
  return digest == null || digest === sha256Hex(body) ? body : undefined;
}
