import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordKind } from '../records/record-kinds.ts';
import type { EarlierRecords, RecordMap } from '../records/scope-records.ts';
import { EntryChildren } from './entry-children.ts';
import { bestFirst, type EntryGround, isKept, KeptEntry } from './kept-entry.ts';

/** The kept readings of one scope. */
export interface EntryIndex extends EntryGround {
  readonly list: EntryList;
}

/** Can be brought up to its records. */
export interface LiveEntryIndex extends EntryIndex {
  readonly children: EntryChildren;
}

/** Stays the same object while no entry and no frozen sign changes. */
export interface EntryList {
  /** The best first: where a sign has several entries, the first is meant. */
  readonly entries: readonly KeptEntry[];
  readonly entryBySignId: Map<string, RecordEntity>;
  /** Filled when the shelf is computed. */
  readonly signByEntryId: Map<string, SignResult>;
}

export function buildEntryIndex(records: RecordMap, device: DeviceZone): LiveEntryIndex {
  const ground = { records, device, children: new EntryChildren(records) };
  const entries: KeptEntry[] = [];
  for (const record of records.values())
    if (isKept(record)) entries.push(new KeptEntry(record, ground));
  return { ...ground, list: entryList(entries) };
}

/** Brings an index up to its records; `earlier` are those that have changed, as it knew them. */
export function followRecords(
  { list, ...ground }: LiveEntryIndex,
  earlier: EarlierRecords,
): LiveEntryIndex {
  ground.children.follow(earlier);
  return {
    ...ground,
    list: changesList(earlier, ground) ? listAfter(list, earlier, ground) : list,
  };
}

const isOfList = (record: RecordEntity | undefined): boolean =>
  record?.kind === 'entry' || record?.kind === 'sign_snapshot';

function changesList(earlier: EarlierRecords, { records }: EntryGround): boolean {
  for (const [id, before] of earlier)
    if (isOfList(before) || isOfList(records.get(id))) return true;
  return false;
}

/** Of several entries that are equal, the one that was first stays so. */
function listAfter(list: EntryList, earlier: EarlierRecords, ground: EntryGround): EntryList {
  const came = new Set<RecordEntity>();
  for (const id of earlier.keys()) {
    const record = ground.records.get(id);
    if (record && isKept(record)) came.add(record);
  }
  const entries: KeptEntry[] = [];
  for (const kept of list.entries) {
    if (kept.outlives(earlier)) {
      entries.push(kept);
      continue;
    }
    const record = ground.records.get(kept.entry.id);
    if (record && (record === kept.entry || came.delete(record)))
      entries.push(new KeptEntry(record, ground));
  }
  for (const record of came) entries.push(new KeptEntry(record, ground));
  return entryList(entries);
}

function entryList(entries: KeptEntry[]): EntryList {
  entries.sort(bestFirst);
  const entryBySignId = new Map<string, RecordEntity>();
  for (const { signId, entry } of entries)
    if (!entryBySignId.has(signId)) entryBySignId.set(signId, entry);
  return { entries, entryBySignId, signByEntryId: new Map() };
}

export function childrenOfKind(
  { children }: Pick<EntryIndex, 'children'>,
  entryId: string,
  kind: RecordKind,
): readonly RecordEntity[] {
  return children.of(entryId).filter((child) => child.kind === kind);
}
