import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { EarlierRecords, RecordMap } from '../records/scope-records.ts';

type Children = Map<string, readonly RecordEntity[]>;

const none: readonly RecordEntity[] = [];

function entryIdOf(record: RecordEntity | undefined): string | undefined {
  if (!record || record.kind === 'entry' || record.lifecycle !== 'active') return undefined;
  const { entryId } = glanceAt(record);
  return typeof entryId === 'string' ? entryId : undefined;
}

const oldestFirst = (a: RecordEntity, b: RecordEntity): number => a.createdAt - b.createdAt;

/** What belongs to each entry of a scope. */
export class EntryChildren {
  readonly #records: RecordMap;
  #byEntry: Children | undefined;

  constructor(records: RecordMap) {
    this.#records = records;
  }

  /** The oldest first; the same list for as long as nothing in it changes. */
  of(entryId: string): readonly RecordEntity[] {
    // A start needs the entries alone.
    this.#byEntry ??= childrenByEntry(this.#records);
    return this.#byEntry.get(entryId) ?? none;
  }

  follow(earlier: EarlierRecords): void {
    const byEntry = this.#byEntry;
    if (!byEntry) return;
    const came = new Map<string, Set<RecordEntity>>();
    for (const [id, before] of earlier) {
      const record = this.#records.get(id);
      const entryId = entryIdOf(record);
      for (const changed of new Set([entryIdOf(before), entryId]))
        if (changed !== undefined && !came.has(changed)) came.set(changed, new Set());
      if (entryId !== undefined) came.get(entryId)!.add(record!);
    }
    for (const [entryId, records] of came) {
      const children = (byEntry.get(entryId) ?? none).flatMap((child) => {
        if (!earlier.has(child.id)) return child;
        const record = this.#records.get(child.id);
        return record && records.delete(record) ? record : [];
      });
      byEntry.set(entryId, [...children, ...records].sort(oldestFirst));
    }
  }
}

function childrenByEntry(records: RecordMap): Children {
  const children = new Map<string, RecordEntity[]>();
  const unordered = new Set<RecordEntity[]>();
  for (const record of records.values()) {
    const entryId = entryIdOf(record);
    if (entryId === undefined) continue;
    const siblings = children.get(entryId);
    if (!siblings) {
      children.set(entryId, [record]);
      continue;
    }
    if (siblings.at(-1)!.createdAt > record.createdAt) unordered.add(siblings);
    siblings.push(record);
  }
  for (const siblings of unordered) siblings.sort(oldestFirst);
  return children;
}
