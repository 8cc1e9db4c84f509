/*
 * Runs the migration of one scope from start to end. It reads from the meta whether all items or
 * just the later additions are due, brings over the readings, then the marks and photos, and in a
 * full run the conversations. After a last flush it notes in one batch what is left: deletions,
 * quarantine, version and an empty list of additions. As those notes come last, a run that is cut
 * off before them finds the same work at the next start.
 */
import { objectIn, textOf, textsOf } from '#base/json.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { actionCompletion } from '../readings/sign-actions.ts';
import { entryNoteBody } from '../readings/sign-notes.ts';
import { type ItemRecord, parseItemRow } from '../records/item-record.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { getMeta, metaRow } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import { unhurried } from '../unhurried.ts';
import {
  additionsKey,
  deletesKey,
  isPhotoToRetry,
  itemKey,
  migratedKinds,
  quarantineKey,
  signIdOfItem,
  versionKey,
} from './legacy-marks.ts';
import { migrateAnswers } from './migrate-answers.ts';
import { migrateCheckin, migrateEntryMarks, migrateNote } from './migrate-marks.ts';
import { migratePhoto, photoSlotKey } from './migrate-photo.ts';
import { migrateReading } from './migrate-reading.ts';
import { type MigrationParts, ScopeMigration } from './scope-migration.ts';

/**
 * Makes records of what earlier versions kept of a scope: all of it once, later what was added. A run
 * that was cut off goes on at the next start, and makes nothing twice.
 */
export async function migrateScope(
  parts: MigrationParts,
  preferences: PreferencesStore,
  scope: string,
): Promise<void> {
  const { database } = parts.repository.store;
  const metaOf = (key: string) => getMeta(database, scope, key);
  const quarantine = await metaOf(quarantineKey);
  const earlier = Array.isArray(quarantine) ? quarantine : [];
  // A photo that may succeed this time makes the whole scope due again, not just that photo. What
  // is there already is then found by its id.
  const isFull = (await metaOf(versionKey)) !== 1 || earlier.some(isPhotoToRetry);
  const additions = new Set(textsOf(await metaOf(additionsKey)));
  if (!isFull && additions.size === 0) return;

  const kinds = migratedKinds.map(() => '?').join(',');
  const rows = await database.query(
    `SELECT * FROM records WHERE scope=? AND kind IN (${kinds}) ORDER BY rowid`,
    [scope, ...migratedKinds],
  );
  // All items are kept for looking up, while waiting holds those to bring over. In a run for
  // additions a reading can therefore still find its older marks.
  const items = new Map(rows.map(parseItemRow).map((item) => [itemKey(item), item]));
  const waiting = [...items.values()].filter((item) => isFull || additions.has(itemKey(item)));
  const marks = await database.query(
    "SELECT key FROM records_v3_meta WHERE scope=? AND key LIKE 'migration:%'",
    [scope],
  );
  const done = new Set(marks.flatMap(({ key }) => finishedStep(String(key)) ?? []));
  const migration = new ScopeMigration(parts, { scope, items, waiting, done });
  await bringOver(migration);
  if (isFull) await migrateAnswers(migration, preferences);
  await migration.flush();

  const deletes = await deletionsOf(migration, await metaOf(deletesKey));
  // A full run has tried everything anew, so its quarantine replaces the earlier one. A run for
  // additions hasn't touched the earlier cases and has to carry them on.
  const left = isFull ? migration.quarantine : [...migration.quarantine, ...earlier];
  await database.batch([
    {
      sql: `DELETE FROM records_v3_meta
        WHERE scope=? AND (key LIKE 'migration:%' OR key LIKE 'ack:%')`,
      args: [scope],
    },
    ...(deletes ? [metaRow(scope, deletesKey, deletes)] : []),
    metaRow(scope, quarantineKey, left),
    metaRow(scope, versionKey, 1),
    metaRow(scope, additionsKey, null),
  ]);
}

/** The step that a mark of earlier versions tells of: "migration:1:note:sign:2". */
function finishedStep(key: string): string | undefined {
  // The search starts behind "migration:", which is 10 characters long, and so finds the colon
  // after the version. In the example above that is at 11 and the last colon at 21, which leaves
  // "note:sign", the form of step that migrateNote looks for. A key without a part in between
  // gives nothing.
  const start = key.indexOf(':', 10);
  const end = key.lastIndexOf(':');
  return start > 0 && start < end ? key.slice(start + 1, end) : undefined;
}

/**
 * Readings go first and are flushed, because everything after them looks for its entry. The second
 * pass takes the live items in the order of their rows, with the kinds mixed.
 */
async function bringOver(migration: ScopeMigration): Promise<void> {
  const { scope, waiting, entries, parts } = migration;
  const records = [...parts.repository.store.loadedRecords(scope).values()];
  for (const record of records) {
    const { signId } = record.payload;
    if (record.kind === 'entry' && typeof signId === 'string') entries.set(signId, record);
  }
  const ofKind = (kind: string) => waiting.filter((item) => item.kind === kind);
  const each = async (
    list: readonly ItemRecord[],
    work: (item: ItemRecord) => void | Promise<void>,
  ) => {
    // One item after the other: each step is awaited before the next begins, so later items can
    // build on what earlier ones made.
    for await (const item of unhurried(list))
      await migration.step(item.kind, item.recordId, () => work(item));
  };
  await each(ofKind('reading'), (item) => migrateReading(migration, item));
  await migration.flush();

  // Deleted readings were dealt with above, by hiding. Other deleted items make no record, and
  // deletionsOf lists those the server has to hear of.
  const live = waiting.filter(({ deleted }) => !deleted);
  // Settled before the first mark is brought over, so that it tells what was there before and not
  // what this pass has just made.
  const isThere = alreadyThere(migration, live);
  const placeholders = placeholdersIn(records);
  await each(live, (item) => {
    if (isThere.has(item)) return;
    if (item.kind === 'note') migrateNote(migration, item);
    if (item.kind === 'checkin') migrateCheckin(migration, item);
    if (item.kind === 'photo')
      return migratePhoto(migration, item, placeholders.get(photoSlotKey(item.payload)) ?? []);
    if (item.kind === 'favorite' || item.kind === 'sign_meta') migrateEntryMarks(migration, item);
  });
}

/** What was put to a sign anew, after the earlier version was last used. */
function alreadyThere(
  { scope, entries, parts: { repository } }: ScopeMigration,
  items: readonly ItemRecord[],
): ReadonlySet<ItemRecord> {
  const there = new Set<ItemRecord>();
  for (const item of items) {
    const signId = signIdOfItem(item);
    // Conversation items have no sign of their own; signIdOfItem would give their record id
    // instead.
    if (signId === undefined || item.kind.startsWith('ai_')) continue;
    const entry = repository.entryBySignId(scope, signId);
    if (!entry) continue;
    // Also a side effect that the later steps use: the entry the repository holds for the sign
    // replaces the one bringOver had noted.
    entries.set(signId, entry);
    const actionId = textOf(item.payload?.actionId);
    const isNoted = item.kind === 'note' && entryNoteBody(repository, scope, signId) !== '';
    const isDone =
      item.kind === 'checkin' &&
      actionId !== undefined &&
      actionCompletion(repository, scope, signId, actionId).completed;
    // Notes and check-ins alone are judged here. Photos are looked up by record id in
    // migratePhoto, and marks are compared with the entry in migrateEntryMarks.
    if (isNoted || isDone) there.add(item);
  }
  return there;
}

/** Notes that stand for photos without a file. */
function placeholdersIn(records: readonly RecordEntity[]): Map<string, RecordEntity[]> {
  const placeholders = new Map<string, RecordEntity[]>();
  for (const record of records) {
    const photo = record.kind === 'note' ? objectIn(record.payload.legacyPhoto) : undefined;
    if (!photo || record.lifecycle !== 'active' || !readAs('note', record).missingMedia) continue;
    // The same key that a photo item gets from its payload: sign "s1" and position 2 give "s1/2".
    // Several notes may share a place, hence the list.
    const key = photoSlotKey(photo);
    placeholders.set(key, [...(placeholders.get(key) ?? []), record]);
  }
  return placeholders;
}

/** What was deleted and the server hasn't heard of; nothing when there is nothing new. */
async function deletionsOf({ scope, waiting }: ScopeMigration, known: unknown) {
  // A guest scope gives no deletions, and neither does an item that isn't dirty.
  const fresh = waiting
    .filter(({ deleted, dirty }) => scope !== guestScope && deleted && dirty)
    .flatMap((item) => deletionOf(item) ?? []);
  if (fresh.length === 0) return undefined;
  // Earlier deletions come first, so that of two with the same key the fresh one stays in the map,
  // with its later place in the list deciding and not its time.
  const all = [...(Array.isArray(known) ? known.filter(objectIn) : []), ...fresh];
  const keyOf = ({ kind, signId, actionId, slot }: Partial<LegacyDeletion>) =>
    [kind, signId, actionId, slot].map(String).join('|');
  return [...new Map(all.map((deletion) => [keyOf(deletion), deletion])).values()];
}

export interface LegacyDeletion {
  readonly kind: string;
  readonly signId: string;
  /** When it was deleted, in milliseconds. */
  readonly at: number;
  /**
   * Set for a check-in alone, as slot is for a photo.
   */
  readonly actionId?: string;
  /** The whole id of a photo's item. */
  readonly slot?: string;
}

function deletionOf({ kind, recordId, updatedAt: at }: ItemRecord): LegacyDeletion | undefined {
  if (['note', 'favorite', 'sign_meta'].includes(kind)) return { kind, signId: recordId, at };
  // The last separator counts, since a sign id may itself contain one: check-in "a:b:walk" gives
  // sign "a:b" and action "walk", and photo "s1#2" gives sign "s1" with the whole id as slot.
  // Without a separator, or with nothing before it, there is no deletion.
  const end = recordId.lastIndexOf(kind === 'photo' ? '#' : ':');
  if (end <= 0) return undefined;
  const signId = recordId.slice(0, end);
  if (kind === 'checkin') return { kind, signId, actionId: recordId.slice(end + 1), at };
  // Readings and conversation items end here with nothing, whatever their id looks like.
  return kind === 'photo' ? { kind, signId, slot: recordId, at } : undefined;
}
