import { objectIn } from '#base/json.ts';
import { onDemand } from '#base/on-demand.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { glanceAt } from '../records/late-payload.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { type RecordKind, readAs } from '../records/record-kinds.ts';
import type { RecordMap } from '../records/scope-records.ts';

/** The kept readings of one scope, as its records are at one revision of the store. */
export interface EntryIndex {
  readonly revision: number;
  readonly records: RecordMap;
  /** The best first: where a sign has several entries, the first is meant. */
  readonly entries: readonly RecordEntity[];
  readonly entryBySignId: Map<string, RecordEntity>;
  /** What belongs to an entry, the oldest first. */
  readonly children: ReadonlyMap<string, readonly RecordEntity[]>;
  /** Filled when the shelf is computed. */
  readonly signByEntryId: Map<string, SignResult>;
}

export function buildEntryIndex(records: RecordMap, revision: number): EntryIndex {
  const entries: RecordEntity[] = [];
  for (const record of records.values())
    if (
      record.kind === 'entry' &&
      readAs('entry', record).signId !== undefined &&
      !isPurged(record)
    )
      entries.push(record);
  entries.sort((a, b) => rankOf(b) - rankOf(a) || b.createdAt - a.createdAt);
  const entryBySignId = new Map<string, RecordEntity>();
  for (const entry of entries) {
    const signId = signIdOf(entry);
    if (!entryBySignId.has(signId)) entryBySignId.set(signId, entry);
  }
  // A start needs the entries alone.
  const children = onDemand(() => childrenByEntry(records));
  return {
    revision,
    records,
    entries,
    entryBySignId,
    get children() {
      return children();
    },
    signByEntryId: new Map(),
  };
}

function childrenByEntry(records: RecordMap): EntryIndex['children'] {
  const children = new Map<string, RecordEntity[]>();
  const unordered = new Set<RecordEntity[]>();
  for (const record of records.values()) {
    if (record.kind === 'entry' || record.lifecycle !== 'active') continue;
    const { entryId } = glanceAt(record);
    if (typeof entryId !== 'string') continue;
    const siblings = children.get(entryId);
    if (!siblings) {
      children.set(entryId, [record]);
      continue;
    }
    if (siblings.at(-1)!.createdAt > record.createdAt) unordered.add(siblings);
    siblings.push(record);
  }
  for (const siblings of unordered) siblings.sort((a, b) => a.createdAt - b.createdAt);
  return children;
}

function rankOf(entry: RecordEntity): number {
  const { signSnapshotId, legacyIdentityAmbiguous } = readAs('entry', entry);
  return (
    (entry.lifecycle === 'active' ? 4 : 0) +
    (signSnapshotId === undefined ? 0 : 2) +
    (legacyIdentityAmbiguous ? 0 : 1)
  );
}

/** Every entry of an index has one. */
export const signIdOf = (entry: RecordEntity): string => readAs('entry', entry).signId!;

export function childrenOfKind(
  index: EntryIndex,
  entryId: string,
  kind: RecordKind,
): readonly RecordEntity[] {
  return (index.children.get(entryId) ?? []).filter((child) => child.kind === kind);
}

const hasInput = (record: RecordEntity | undefined) =>
  record !== undefined && objectIn(glanceAt(record).input) !== undefined;

/** The frozen sign of an entry. */
export function signSnapshotOf(index: EntryIndex, entry: RecordEntity): RecordEntity | undefined {
  const named = index.records.get(readAs('entry', entry).signSnapshotId ?? '');
  if (hasInput(named)) return named;
  return childrenOfKind(index, entry.id, 'sign_snapshot').find(hasInput);
}
