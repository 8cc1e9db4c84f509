import type { ItemRecord } from './item-record.ts';

/** Counts the writes to all tables, so that each change has a number of its own. */
let writes = 0;

/** The items of one account scope. */
export class ItemTable {
  readonly #kinds = new Map<string, Map<string, ItemRecord>>();
  #writeVersion = 0;

  /** Rises with each write: a reader that remembers it can tell whether anything changed. */
  get writeVersion(): number {
    return this.#writeVersion;
  }

  kindMapForWrite(kind: string): Map<string, ItemRecord> {
    writes += 1;
    this.#writeVersion = writes;
    let items = this.#kinds.get(kind);
    if (!items) {
      items = new Map();
      this.#kinds.set(kind, items);
    }
    return items;
  }

  /** Deleted items too. */
  find(kind: string, id: string): ItemRecord | undefined {
    return this.#kinds.get(kind)?.get(id);
  }

  findLive(kind: string, id: string): ItemRecord | undefined {
    const item = this.find(kind, id);
    return item?.deleted ? undefined : item;
  }

  /** Deleted items too. */
  itemsOfKind(kind: string): readonly ItemRecord[] {
    return [...(this.#kinds.get(kind)?.values() ?? [])];
  }

  liveItemsOfKind(kind: string): readonly ItemRecord[] {
    return this.itemsOfKind(kind).filter(({ deleted }) => !deleted);
  }
}
