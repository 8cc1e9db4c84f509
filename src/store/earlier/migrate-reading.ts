/*
 * Makes an entry and a snapshot of each old reading. The sign is computed from the stored input,
 * and the entry's id follows from the record id and that input. An own reading is committed as a
 * new entry, with a second command to hide it if it was deleted. One that isn't own is kept
 * locally, with its marks already written in. Computed signs stay in the migration for the
 * check-ins that come later.
 */
import { canonicalJsonSha256, sha256Hex } from '#base/digests.ts';
import { numberOf, objectIn, textOf } from '#base/json.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { buildEntryPayload, buildSignSnapshot, readingEntryId } from '../readings/sign-snapshot.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { newRecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** A reading becomes an entry with the sign as it was, or as it is computed today. */
export function migrateReading(migration: ScopeMigration, item: ItemRecord): void {
  const { recordId, payload, deleted } = item;
  const input = objectIn(payload?.input);
  if (!input) return;
  const request = SignEngine.fromJson(input, migration.parts.repository.deviceZone);
  const sign = SignEngine.compute(request);
  const id = readingEntryId(recordId, input);
  // Set before the check for a known entry, as check-ins want the sign in that case too.
  migration.signs.set(id, sign);
  const known = migration.record(id);
  if (known) {
    // The entry was made before, so the deletion is all there may be left to bring over.
    if (deleted && migration.isOwn(item)) hide(migration, known);
    return;
  }

  const time = Math.floor(request.instantMs);
  const frozen = objectIn(payload?.frozenSnapshot);
  if (!migration.isOwn(item)) {
    keepSynced(migration, item, { id, time, input, frozen, sign });
    return;
  }
  const snapshot = frozen ?? buildSignSnapshot(sign, 'reconstructed_current_materials', recordId);
  // A frozen snapshot has to carry its id as text: the entry refers to it and the snapshot record
  // is stored under it.
  const snapshotId = textOf(snapshot.id)!;
  const entry = {
    ...buildEntryPayload(sign, recordId, snapshotId),
    signId: recordId,
    signShelfHidden: deleted,
  };
  // Entry and snapshot go in one commit, so that the entry doesn't point to a snapshot that isn't
  // there. A deleted reading becomes a hidden entry and doesn't vanish, as conversations may hang
  // on it.
  migration.commit({
    step: `reading:${recordId}`,
    command: 'create_entry',
    records: [
      newRecordEntity({ id, kind: 'entry', payload: entry }, time),
      newRecordEntity(
        {
          id: snapshotId,
          kind: 'sign_snapshot',
          payload: { ...snapshot, entryId: id, readingRecordId: recordId },
        },
        time,
      ),
    ],
    payload: { id, ...entry, signSnapshot: snapshot },
    followUp: deleted
      ? {
          step: `hide:${recordId}`,
          command: 'update_entry',
          baseRevision: 0,
          payload: { id, signShelfHidden: true },
        }
      : undefined,
  });
}

/**
 * What migration.record gives, without the undefined.
 */
type Known = ReturnType<ScopeMigration['record']> & object;

/**
 * Does nothing for an entry that isn't active or is hidden already, so a repeated run sends no
 * second update.
 */
function hide(migration: ScopeMigration, entry: Known): void {
  if (entry.lifecycle !== 'active' || readAs('entry', entry).signShelfHidden) return;
  const { id, revision } = entry;
  const changes = { signShelfHidden: true };
  migration.commit({
    step: `hide:${id}`,
    command: 'update_entry',
    records: [{ ...entry, payload: { ...entry.payload, ...changes } }],
    baseRevision: revision,
    payload: { id, ...changes },
  });
}

/**
 * What migrateReading has worked out by then, handed on so that the sign isn't computed twice.
 */
interface SyncedReading {
  readonly id: string;
  readonly time: number;
  readonly input: object;
  readonly frozen: Readonly<Record<string, unknown>> | undefined;
  readonly sign: ReturnType<typeof SignEngine.compute>;
}

/** The server has the reading, and will send its own words of it. */
function keepSynced(
  migration: ScopeMigration,
  { recordId, deleted }: ItemRecord,
  { id, time, input, frozen, sign }: SyncedReading,
): void {
  // Looks among all items of the scope, not just the waiting ones, since the marks may not have
  // changed along with the reading. A deleted mark counts as none.
  const liveItem = (kind: string) => {
    const other = migration.items.get(`${kind}/${recordId}`);
    return other?.deleted ? undefined : other;
  };
  const meta = liveItem('sign_meta')?.payload;
  const heading = numberOf(meta?.heading);
  const snapshotId = `legacy-snapshot:${sha256Hex(id)}`;
  // The marks go straight into the entry, because migrateEntryMarks passes over items that aren't
  // own. The computed sign is used for the displayDate alone.
  const entry = {
    readingRecordId: recordId,
    inputFingerprint: canonicalJsonSha256(input),
    signId: recordId,
    signSnapshotId: snapshotId,
    title: textOf(meta?.title) ?? '',
    displayDate: buildEntryPayload(sign, recordId, snapshotId).displayDate,
    timezone: 'UTC',
    aiPolicy: 'conversation_only',
    memoryEnabled: false,
    signShelfHidden: deleted,
    ...(liveItem('favorite') && { favorite: true }),
    ...(heading !== undefined && { heading }),
  };
  const snapshot = {
    entryId: id,
    readingRecordId: recordId,
    input,
    result: objectIn(frozen?.result) ?? null,
    provenance: 'missing_historical_text',
  };
  migration.keep([
    newRecordEntity({ id, kind: 'entry', payload: entry }, time),
    newRecordEntity({ id: snapshotId, kind: 'sign_snapshot', payload: snapshot }, time),
  ]);
}
