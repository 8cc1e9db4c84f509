/*
 * Replays deletions noted in a scope's meta as ordinary edits of today's records: an emptied note,
 * a favorite taken back, a title, heading, check-in or photo removed. They run one after another,
 * and the list is written back only after the last one, so an error on the way leaves it whole for
 * another try. What waits for its entry goes back into the list; what was done or has become
 * pointless leaves it.
 */
import { numberOf, objectIn, textOf } from '#base/json.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import {
  actionCompletion,
  signActionRecordId,
  toggleActionRecord,
} from '../readings/sign-actions.ts';
import { setEntryTitle, setSignFavorite, setSignHeading } from '../readings/sign-entries.ts';
import { entryNotesOf, saveEntryNote } from '../readings/sign-notes.ts';
import {
  attachmentPhotoRef,
  photoAttachmentsOf,
  removeSignPhoto,
} from '../readings/sign-photos.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import { deletesKey } from './legacy-marks.ts';

/**
 * Deletes what an earlier version of the app had deleted without the server hearing of it. Tells whether
 * something has to wait for its entry to be there.
 */
export async function applyLegacyDeletes(
  repository: RecordRepository,
  scope: string,
): Promise<boolean> {
  const { database } = repository.store;
  const deletes = await getMeta(database, scope, deletesKey);
  if (!Array.isArray(deletes) || deletes.length === 0) return false;
  const waiting: unknown[] = [];
  for (const deletion of deletes)
    if (!(await apply(repository, scope, objectIn(deletion) ?? {}))) waiting.push(deletion);
  await putMeta(database, scope, deletesKey, waiting.length > 0 ? waiting : null);
  return waiting.length > 0;
}

/** False while the server has yet to know the entry. */
async function apply(
  repository: RecordRepository,
  scope: string,
  { kind, signId: id, at: time, actionId, slot }: Readonly<Record<string, unknown>>,
): Promise<boolean> {
  const signId = textOf(id) ?? '';
  // Without a readable time a deletion counts as made at 0, so it gives way to a record changed
  // after that.
  const at = numberOf(time) ?? 0;
  const entry = repository.entryBySignId(scope, signId);
  if (!entry || entry.revision === 0) return false;
  // An entry that is itself no longer active has nothing left to delete from, so the deletion
  // counts as settled.
  if (entry.lifecycle !== 'active') return true;
  /** What was changed after it had been deleted stays. */
  const isOlder = (record: RecordEntity | undefined) => !record || at >= record.updatedAt;

  // One newer note is enough to keep them: with a deletion at 100 and notes changed at 90 and 120,
  // nothing is emptied.
  if (kind === 'note' && entryNotesOf(repository, scope, signId).every(isOlder))
    await saveEntryNote(repository, scope, signId, '');
  if (kind === 'favorite' && isOlder(entry))
    await setSignFavorite(repository, scope, signId, false);
  if (kind === 'sign_meta' && isOlder(entry)) {
    await setEntryTitle(repository, scope, signId, undefined);
    await setSignHeading(repository, scope, signId, undefined);
  }
  if (kind === 'checkin' && typeof actionId === 'string') {
    const actionRecordId = signActionRecordId(entry.id, actionId);
    const action = repository.store.loadedRecordInScope(scope, actionRecordId);
    // The call below flips the state, so an action that isn't completed must not reach it: it
    // would become ticked.
    if (isOlder(action) && actionCompletion(repository, scope, signId, actionId).completed)
      await toggleActionRecord(repository, scope, signId, actionId);
  }
  if (kind === 'photo' && typeof slot === 'string')
    for (const attachment of photoAttachmentsOf(repository, scope, entry)) {
      if (readAs('attachment', attachment).legacySlot !== slot || !isOlder(attachment)) continue;
      const photo = attachmentPhotoRef(repository.entryIndexOf(scope).records, attachment);
      if (photo) await removeSignPhoto(repository, scope, signId, photo);
    }
  // A deletion that lost to a newer change, or whose kind matched nothing above, is settled too
  // and isn't tried again.
  return true;
}
