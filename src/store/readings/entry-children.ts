import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { EarlierRecords, RecordMap } from '../records/scope-records.ts';

const none: readonly RecordEntity[] = [];

function entryIdOf(record: RecordEntity | undefined): string | undefined {
  if (!record || record.kind === 'entry' || record.lifecycle !== 'active') return undefined;
  const { entryId } = glanceAt(record);
  return typeof entryId === 'string' ? entryId : undefined;
}

const oldestFirst = (a: RecordEntity, b: RecordEntity): number => a.createdAt - b.createdAt;

/** What belongs to each entry of a scope. */
export interface ChildrenByEntry {
  /** The oldest first; the same list for as long as neither they nor the entry change. */
  of(entryId: string): readonly RecordEntity[];
}

export class EntryChildren implements ChildrenByEntry {
  readonly #records: RecordMap;
  #byEntry: Map<string, readonly RecordEntity[]> | undefined;
  /** What has changed since somebody last asked for `asTheyAre`, as it was then. */
  #former = new Map<string, readonly RecordEntity[]>();

  constructor(records: RecordMap) {
    this.#records = records;
  }

  of(entryId: string): readonly RecordEntity[] {
    // A start needs the entries alone.
    this.#byEntry ??= childrenIn(this.#records.values());
    return this.#byEntry.get(entryId) ?? none;
  }

  /** Goes on saying what stands there now, until the next call. */
  asTheyAre(): ChildrenByEntry {
    const former = new Map<string, readonly RecordEntity[]>();
    this.#former = former;
    return { of: (entryId) => former.get(entryId) ?? this.of(entryId) };
  }

  follow(earlier: EarlierRecords): void {
    const byEntry = this.#byEntry;
    if (!byEntry) return;
    const changed: RecordEntity[] = [];
    const entryIds = new Set<string>();
    for (const [id, before] of earlier) {
      const record = this.#records.get(id);
      if (record) changed.push(record);
      if (record?.kind === 'entry') entryIds.add(id);
      const formerId = entryIdOf(before);
      if (formerId !== undefined) entryIds.add(formerId);
    }
    const came = childrenIn(changed);
    for (const entryId of came.keys()) entryIds.add(entryId);
    for (const entryId of entryIds) {
      const now = came.get(entryId) ?? [];
      const before = byEntry.get(entryId);
      if (!this.#former.has(entryId)) this.#former.set(entryId, before ?? none);
      byEntry.set(entryId, before ? merged(before, now, earlier) : now);
    }
  }
}

/** Of several that are equally old, the one that was first stays so. */
function merged(
  before: readonly RecordEntity[],
  now: readonly RecordEntity[],
  earlier: EarlierRecords,
): readonly RecordEntity[] {
  const missing = new Map(now.map((record) => [record.id, record]));
  const kept = before.flatMap((record) => {
    if (!earlier.has(record.id)) return record;
    const changed = missing.get(record.id);
    missing.delete(record.id);
    return changed ?? [];
  });
  return [...kept, ...missing.values()].sort(oldestFirst);
}

function childrenIn(records: Iterable<RecordEntity>): Map<string, RecordEntity[]> {
  const children = new Map<string, RecordEntity[]>();
  const unordered = new Set<RecordEntity[]>();
  for (const record of records) {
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
