import { objectIn } from '#base/json.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { glanceAt } from '../records/late-payload.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { type RecordKind, readAs } from '../records/record-kinds.ts';
import type { EarlierRecords, RecordMap } from '../records/scope-records.ts';
import { EntryChildren } from './entry-children.ts';

/** The kept readings of one scope, as its records are at one revision of the store. */
export interface EntryIndex {
  readonly revision: number;
  readonly records: RecordMap;
  readonly list: EntryList;
  /** What belongs to an entry. */
  readonly children: EntryChildren;
}

/** Stays the same object while no entry and no frozen sign changes. */
export interface EntryList {
  /** The best first: where a sign has several entries, the first is meant. */
  readonly entries: readonly RecordEntity[];
  readonly entryBySignId: Map<string, RecordEntity>;
  /** Filled when the shelf is computed. */
  readonly signByEntryId: Map<string, SignResult>;
}

export function buildEntryIndex(records: RecordMap, revision: number): EntryIndex {
  const entries = [...records.values()].filter(isKept).sort(bestFirst);
  const children = new EntryChildren(records);
  return { revision, records, list: entryList(entries), children };
}

/** Brings an index up to its records; `earlier` are those that have changed, as it knew them. */
export function followRecords(
  { records, list, children }: EntryIndex,
  earlier: EarlierRecords,
  revision: number,
): EntryIndex {
  children.follow(earlier);
  const isOther = [...earlier].some(([id, before]) =>
    [before, records.get(id)].some((record) => record && kindsOfList.has(record.kind)),
  );
  const entries = isOther ? entriesAfter(list.entries, earlier, records) : undefined;
  return { revision, records, list: entries ? entryList(entries) : list, children };
}

const kindsOfList: ReadonlySet<RecordKind> = new Set<RecordKind>(['entry', 'sign_snapshot']);

const isKept = (record: RecordEntity): boolean =>
  record.kind === 'entry' && readAs('entry', record).signId !== undefined && !isPurged(record);

/** Of several that are equal, the one that was first stays so. */
function entriesAfter(
  before: readonly RecordEntity[],
  earlier: EarlierRecords,
  records: RecordMap,
): readonly RecordEntity[] {
  const changed = new Set<RecordEntity>();
  for (const id of earlier.keys()) {
    const record = records.get(id);
    if (record && isKept(record)) changed.add(record);
  }
  const entries: RecordEntity[] = [];
  for (const entry of before) {
    const record = earlier.has(entry.id) ? records.get(entry.id) : entry;
    if (record !== entry && !(record && changed.delete(record))) continue;
    entries.push(record);
  }
  return [...entries, ...changed].sort(bestFirst);
}

function entryList(entries: readonly RecordEntity[]): EntryList {
  const entryBySignId = new Map<string, RecordEntity>();
  for (const entry of entries) {
    const signId = signIdOf(entry);
    if (!entryBySignId.has(signId)) entryBySignId.set(signId, entry);
  }
  return { entries, entryBySignId, signByEntryId: new Map() };
}

const bestFirst = (a: RecordEntity, b: RecordEntity): number =>
  rankOf(b) - rankOf(a) || b.createdAt - a.createdAt;

const ranks = new WeakMap<RecordEntity, number>();

function rankOf(entry: RecordEntity): number {
  let rank = ranks.get(entry);
  if (rank === undefined) {
    const { signSnapshotId, legacyIdentityAmbiguous } = readAs('entry', entry);
    rank =
      (entry.lifecycle === 'active' ? 4 : 0) +
      (signSnapshotId === undefined ? 0 : 2) +
      (legacyIdentityAmbiguous ? 0 : 1);
    ranks.set(entry, rank);
  }
  return rank;
}

/** Every entry of an index has one. */
export const signIdOf = (entry: RecordEntity): string => readAs('entry', entry).signId!;

export function childrenOfKind(
  index: EntryIndex,
  entryId: string,
  kind: RecordKind,
): readonly RecordEntity[] {
  return index.children.of(entryId).filter((child) => child.kind === kind);
}

const hasInput = (record: RecordEntity | undefined) =>
  record !== undefined && objectIn(glanceAt(record).input) !== undefined;

/** The frozen sign of an entry. */
export function signSnapshotOf(index: EntryIndex, entry: RecordEntity): RecordEntity | undefined {
  const named = index.records.get(readAs('entry', entry).signSnapshotId ?? '');
  if (hasInput(named)) return named;
  return childrenOfKind(index, entry.id, 'sign_snapshot').find(hasInput);
}
