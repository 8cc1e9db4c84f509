/*
 * Turns preference values into items, scope by scope, and hands them to the older `records` table,
 * from which the migration makes today's records. A first import passes on all items; later ones
 * are narrowed to what is new and still wanted. The names of such additions are noted in the
 * scope's meta, which makes the migration take up a scope it had already finished. Items, names
 * and marks share one transaction, so they are stored together or not at all.
 */
import { objectIn, textsOf } from '#base/json.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { DatabaseAccess } from '#platform/database.ts';
import type { StorageService } from '../database/storage-service.ts';
import { readingEntryId } from '../readings/sign-snapshot.ts';
import { type ItemRecord, parseItemRow } from '../records/item-record.ts';
import type { KeptItems } from '../records/keep-items.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import { legacyItemsFromPrefs } from './legacy-items.ts';
import { type LegacyValues, scopeOfLegacyKey } from './legacy-keys.ts';
import { additionsKey, itemKey, signIdOfItem, versionKey } from './legacy-marks.ts';

interface ImportParts {
  readonly storage: StorageService;
  readonly deviceId: string;
  readonly deviceZone: DeviceZone;
  readonly now: () => number;
  /** Nothing was ever imported here. */
  readonly isFirst: boolean;
}

/**
 * Writes what the first versions kept as preferences into the table that followed them. Later it adds
 * what has come since: an older version of the app may have been used again.
 */
export async function importPreferences(
  { storage, deviceId, deviceZone, now, isFirst }: ImportParts,
  values: LegacyValues,
  marks: Readonly<Record<string, string>>,
): Promise<void> {
  const stamp = { deviceId, deviceZone, nowMs: now() };
  const scopes = new Set(Object.keys(values).map((key) => scopeOfLegacyKey(key)!));
  await storage.database.transaction(async (transaction) => {
    for (const scope of scopes) {
      const items = legacyItemsFromPrefs(values, scope, stamp);
      const added = isFirst ? items : await additionsTo(transaction, scope, items);
      const kept: KeptItems = { scope, items: added, onlyMissing: true };
      await transaction.ask('keepItems', [kept]);
      if (isFirst || added.length === 0) continue;
      // Names from an earlier import that still wait are kept, and the set drops repeats: `note/a`
      // known and `note/a`, `note/b` added give two names.
      const known = textsOf(await getMeta(transaction, scope, additionsKey));
      const additions = [...new Set([...known, ...added.map(itemKey)])];
      await putMeta(transaction, scope, additionsKey, additions);
    }
    // Inside the transaction on purpose: a hash stored without its items would make later starts
    // believe that these had been taken over.
    for (const [key, value] of Object.entries(marks))
      await storage.writeMeta(key, value, transaction);
  });
}

/**
 * Settings and what concerns only this device are left out of later imports, so old values can't
 * return over present ones.
 */
const isNoRecord = ({ kind }: ItemRecord): boolean =>
  kind === 'setting' || kind.startsWith('local.');

/** The readings, and what was put to them, that the scope doesn't have and hasn't deleted either. */
async function additionsTo(
  transaction: DatabaseAccess,
  scope: string,
  items: readonly ItemRecord[],
): Promise<readonly ItemRecord[]> {
  // Deleted rows are read as well, so an item deleted in this table counts as known and doesn't
  // come back.
  const rows = await transaction.query('SELECT * FROM records WHERE scope=?', [scope]);
  const older = new Map(rows.map(parseItemRow).map((item) => [itemKey(item), item]));
  const entries = await transaction.query(
    "SELECT id, lifecycle FROM records_v3 WHERE scope=? AND kind='entry'",
    [scope],
  );
  const lifecycles = new Map(entries.map(({ id, lifecycle }) => [id, lifecycle]));
  const isMigrated = (await getMeta(transaction, scope, versionKey)) === 1;
  // The id of an entry is derived from the sign and its input, so without a readable input there
  // is no lifecycle to find.
  const lifecycleOf = (signId: string, input: unknown) => {
    const request = objectIn(input);
    return request && lifecycles.get(readingEntryId(signId, request));
  };
  // No entry at all is not the same as a deleted one: undefined doesn't count as gone.
  const isGone = (lifecycle: unknown) => lifecycle !== undefined && lifecycle !== 'active';

  const fresh = items.filter((item) => !isNoRecord(item) && !older.has(itemKey(item)));
  // Decided before the other items, because a note or a photo may depend on a reading that arrives
  // together with it.
  const readings = new Map(
    fresh
      .filter(({ kind, recordId, payload }) => {
        return kind === 'reading' && !isGone(lifecycleOf(recordId, payload?.input));
      })
      .map((item) => [item.recordId, item]),
  );
  return fresh.filter((item) => {
    if (item.kind === 'reading') return readings.has(item.recordId);
    const signId = signIdOfItem(item);
    const olderReading = older.get(`reading/${signId}`);
    if (signId === undefined || olderReading?.deleted) return false;
    const reading = readings.get(signId);
    const lifecycle = lifecycleOf(signId, (reading ?? olderReading)?.payload?.input);
    // Once the scope is migrated, an item needs an entry or a reading that comes along. A note on
    // a sign that has neither is dropped then, but kept while the migration is still to come.
    return !isGone(lifecycle) && (!isMigrated || lifecycle !== undefined || reading !== undefined);
  });
}
