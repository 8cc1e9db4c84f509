import { Notifier } from '#base/notifier.ts';
import type { Database, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { type ItemRecord, itemToRow, makeItemRecord, parseItemRow } from './item-record.ts';
import { ItemTable } from './item-table.ts';
import type { KeptItems } from './keep-items.ts';
import type { ItemChange, ItemPayload, SettingItems } from './setting-items.ts';
import { guestScope } from './user-scope.ts';

interface ItemStoreParts {
  readonly database: Database;
  readonly deviceId: string;
  readonly now: () => number;
}

type StoredListener = Parameters<SettingItems['listenStored']>[0];

interface CarriedItems {
  /** As they are with the guest. */
  readonly copies: readonly ItemRecord[];
  /** What the account has to remember of them. */
  readonly marks: readonly ItemChange[];
  /** What the guest has to remember of them. */
  readonly claims: readonly ItemChange[];
}

/** Settings and small marks of every account scope: kept in the database, read from memory. */
export class ItemStore implements SettingItems {
  /** Tells that an account's settings wait to be sent. */
  readonly pushWanted = new Notifier();
  readonly #parts: ItemStoreParts;
  readonly #tables = new Map<string, ItemTable>();
  readonly #listeners = new Set<StoredListener>();

  constructor(parts: ItemStoreParts) {
    this.#parts = parts;
  }

  async loadItemTables(): Promise<void> {
    const sql = "SELECT * FROM records WHERE kind = ? OR kind LIKE 'local.%'";
    for (const row of await this.#parts.database.query(sql, ['setting'])) {
      const item = parseItemRow(row);
      this.itemTableOf(String(row.scope)).kindMapForWrite(item.kind).set(item.recordId, item);
    }
  }

  itemTableOf(scope: string): ItemTable {
    let table = this.#tables.get(scope);
    if (!table) {
      table = new ItemTable();
      this.#tables.set(scope, table);
    }
    return table;
  }

  /** Drops all that memory holds of a scope whose rows were deleted. */
  forgetScope(scope: string): void {
    this.#tables.delete(scope);
  }

  findLive(scope: string, kind: string, id: string): ItemPayload | undefined {
    return this.itemTableOf(scope).findLive(kind, id)?.payload;
  }

  /** Readers see the values at once; if they can't be kept, the old ones come back. */
  setItemValues(scope: string, changes: readonly ItemChange[]): Promise<void> {
    return this.#keepChanged(scope, changes, (items) => this.putItemRecords(scope, items));
  }

  /** The same for values that stand or fall with something else, together with which `keep` keeps them. */
  setAlongside(
    scope: string,
    changes: readonly ItemChange[],
    keep: (rows: readonly Statement[]) => Promise<void>,
  ): Promise<void> {
    return this.#keepChanged(scope, changes, async (items) => {
      await keep(items.map((item) => insertRow('records', itemToRow(scope, item))));
      this.#tellStored(scope, items);
    });
  }

  async #keepChanged(
    scope: string,
    changes: readonly ItemChange[],
    keep: (items: readonly ItemRecord[]) => Promise<void>,
  ): Promise<void> {
    const items = this.#change(scope, changes);
    try {
      await keep(items);
    } catch (error) {
      await this.#putBack(scope, items);
      throw error;
    }
  }

  /** Gives an account what it takes over from the guest, together with the claims that say so. */
  async carryFromGuest(accountId: string, { copies, marks, claims }: CarriedItems): Promise<void> {
    this.#show(accountId, copies);
    const own = [...copies, ...this.#change(accountId, marks)];
    const guests = this.#change(guestScope, claims);
    if (own.length + guests.length === 0) return;
    try {
      await this.#keep({ scope: accountId, items: own }, { scope: guestScope, items: guests });
    } catch (error) {
      await this.#putBack(accountId, own);
      await this.#putBack(guestScope, guests);
      throw error;
    }
    if (own.length > 0) this.#tellStored(accountId, own);
  }

  /** Takes in what the server says of items; readers see it at once, and nothing is sent back. */
  takeIn(scope: string, items: readonly ItemRecord[]): Promise<void> {
    this.#show(scope, items);
    return this.putItemRecords(scope, items);
  }

  /** Keeps in mind how far the server is with items. Nothing of it shows. */
  async noteSent(scope: string, items: readonly ItemRecord[]): Promise<void> {
    if (items.length === 0) return;
    this.#show(scope, items);
    await this.#keep({ scope, items });
  }

  #show(scope: string, items: readonly ItemRecord[]): void {
    const table = this.itemTableOf(scope);
    for (const item of items) table.kindMapForWrite(item.kind).set(item.recordId, item);
  }

  /** Makes new items for the values that differ from what is there. */
  #change(scope: string, changes: readonly ItemChange[]): readonly ItemRecord[] {
    const table = this.itemTableOf(scope);
    const { deviceId, now } = this.#parts;
    const items: ItemRecord[] = [];
    for (const { kind, id, payload } of changes) {
      const existing = table.find(kind, id);
      if (!differs(existing, payload)) continue;
      // Within a batch each change is later than the one before.
      const nowMs = Math.max(now(), (items.at(-1)?.updatedAt ?? 0) + 1);
      const stamp = { scope, deviceId, nowMs, existing };
      const item = makeItemRecord({ kind, recordId: id, payload }, stamp);
      table.kindMapForWrite(kind).set(id, item);
      items.push(item);
    }
    return items;
  }

  /** Takes back what could not be stored, but for what was changed again since. */
  async #putBack(scope: string, failed: readonly ItemRecord[]): Promise<void> {
    const table = this.itemTableOf(scope);
    const sql = 'SELECT * FROM records WHERE scope=? AND kind=? AND record_id=?';
    for (const item of failed) {
      const { kind, recordId } = item;
      const [row] = await this.#parts.database.query(sql, [scope, kind, recordId]);
      if (table.find(kind, recordId) !== item) continue;
      const items = table.kindMapForWrite(kind);
      if (row) items.set(recordId, parseItemRow(row));
      else items.delete(recordId);
    }
  }

  /** Stores items as they are. */
  async putItemRecords(scope: string, items: readonly ItemRecord[]): Promise<void> {
    if (items.length === 0) return;
    await this.#keep({ scope, items });
    this.#tellStored(scope, items);
  }

  #keep(...lists: readonly KeptItems[]): Promise<void> {
    return this.#parts.database.change('keepItems', lists);
  }

  #tellStored(scope: string, items: readonly ItemRecord[]): void {
    const changes = items.map(({ kind, recordId, payload }) => ({ kind, id: recordId, payload }));
    for (const listener of [...this.#listeners]) listener(scope, changes);
    if (items.some(({ dirty }) => dirty)) this.pushWanted.notify();
  }

  listenStored(listener: StoredListener): () => void {
    this.#listeners.add(listener);
    return () => {
      this.#listeners.delete(listener);
    };
  }
}

function differs(existing: ItemRecord | undefined, payload: ItemPayload | undefined): boolean {
  if (!payload) return existing !== undefined && !existing.deleted;
  return (
    existing?.deleted !== false || JSON.stringify(existing.payload) !== JSON.stringify(payload)
  );
}
