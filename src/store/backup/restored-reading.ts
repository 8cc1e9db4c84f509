/*
 * Turns what a backup says of a sign into records, without storing anything itself. `signMarksOf`
 * first sorts the backup's separate lists into a lookup by sign id; `restoredReading` then builds
 * a new entry with its note, ticks and photos, and splits the result into changes for the server
 * and records that stay quiet. The caller does the writing.
 */
import { wrapDegrees } from '#calendar/angles.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import type { RecordChange } from '../readings/record-repository.ts';
import { doneAction } from '../readings/sign-actions.ts';
import { newEntry } from '../readings/sign-entries.ts';
import { newNote } from '../readings/sign-notes.ts';
import {
  assetRecord,
  assetRecordId,
  newAttachment,
  signPhotoLimit,
} from '../readings/sign-photos.ts';
import { newCommand } from '../records/record-command.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordMap } from '../records/scope-records.ts';
import type { BackupReading, BackupSignMeta, ParsedBackup } from './parse-backup.ts';

/** What a backup says of one sign; a missing member leaves the sign's own as it is. */
export interface SignMarks {
  readonly favorite: boolean | undefined;
  readonly note: string | undefined;
  readonly meta: BackupSignMeta | undefined;
  readonly photos: readonly SignPhotoRef[] | undefined;
  readonly actionIds: readonly string[];
}

export function signMarksOf(backup: ParsedBackup): (signId: string) => SignMarks {
  const { favorites, checkins = [], reflections, signMeta, photos } = backup;
  // Without a list of favourites each sign gets undefined and keeps its own mark. With one, even
  // an empty one, a sign that isn't in it gets false.
  const favoriteIds = favorites && new Set(favorites);
  const actionIds = new Map<string, string[]>();
  for (const { signId, actionId } of checkins)
    actionIds.set(signId, [...(actionIds.get(signId) ?? []), actionId]);
  return (signId) => ({
    favorite: favoriteIds?.has(signId),
    note: reflections?.get(signId),
    meta: signMeta?.get(signId),
    photos: photos?.get(signId),
    actionIds: actionIds.get(signId) ?? [],
  });
}

export interface RestoredReading {
  /**
   * The entry comes first; `keepReadings` looks at that place to tell whether the reading has
   * arrived meanwhile.
   */
  readonly changes: readonly RecordChange[];
  /** What the server hears nothing of. */
  readonly quietRecords: readonly RecordEntity[];
}

interface RestorePlace {
  readonly scope: string;
  readonly nowMs: number;
  /** What the scope has already. */
  readonly known: RecordMap;
  /** Whether a photo is more than a name here, so that the server can have it. */
  readonly hasPhoto: (photo: SignPhotoRef) => boolean;
}

/** A reading that isn't on this device yet, with all that was put to it. */
export function restoredReading(
  { id, savedAtMs, sign }: BackupReading,
  marks: SignMarks,
  { scope, nowMs, known, hasPhoto }: RestorePlace,
): RestoredReading {
  // Note, ticks and photos get this time as well, as the backup's marks bring none for notes and
  // ticks.
  const keptAtMs = savedAtMs ?? nowMs;
  const entry = withMarks(newEntry(sign, id, keptAtMs, known), marks);
  const entryId = entry.records[0].id;
  const photos = (marks.photos ?? []).slice(0, signPhotoLimit);
  const attachments = photos.map((photo, position) =>
    newAttachment(photo, { scope, entryId, position, nowMs: keptAtMs }),
  );
  // Matched to `attachments` by place, so neither list may be filtered before both are used. Given
  // one photo that is here and one that is a bare path, the first attachment goes into the changes
  // and the second stays quiet. The asset of the first is quiet too, and the bare path has none.
  const isTold = photos.map((photo) => photo.photoId !== undefined && hasPhoto(photo));
  // An action that the computed sign doesn't have is kept with its id as its text.
  const actions = new Map(sign.content.actions.map((action) => [action.id, action.text]));
  return {
    changes: [
      entry,
      ...(marks.note?.trim() ? [newNote(entryId, marks.note, keptAtMs)] : []),
      ...marks.actionIds.map((action) =>
        doneAction(entryId, { id: action, text: actions.get(action) ?? action }, keptAtMs),
      ),
      ...attachments.filter((_, place) => isTold[place]),
    ],
    quietRecords: [
      ...photos.flatMap((photo) =>
        photo.photoId ? assetRecord(assetRecordId(scope, photo.photoId), photo, keptAtMs) : [],
      ),
      ...attachments.flatMap(({ records }, place) => (isTold[place] ? [] : records)),
    ],
  };
}

function withMarks(change: RecordChange, { favorite, meta }: SignMarks): RecordChange {
  // A new entry has nothing to take back, so a false favourite or a blank title is simply left
  // out. The heading is compared with undefined because 0 is a real direction.
  const own = {
    ...(favorite && { favorite }),
    ...(meta?.title?.trim() && { title: meta.title.trim() }),
    ...(meta?.heading !== undefined && { heading: wrapDegrees(meta.heading) }),
  };
  if (Object.keys(own).length === 0) return change;
  const [entry, ...others] = change.records;
  const marked = { ...entry, payload: { ...entry.payload, ...own } };
  // The marks stand in the record itself and again in a command that follows the one creating the
  // entry.
  return {
    ...change,
    records: [marked, ...others],
    followUps: [newCommand('update_entry', { id: entry.id, ...own }, 0)],
  };
}
