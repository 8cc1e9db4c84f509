/*
 * Brings over one photo as an attachment of its sign's entry, with a separate asset for the
 * picture itself. The picture is found by its hash or, for an old path, read from the documents
 * folder and stored anew. Whether the item is own and whether the file is here then decide the
 * state of the asset and whether a command is sent. Notes that held the place of the photo are
 * trashed on the way.
 */
import { sha256Hex } from '#base/digests.ts';
import { type JsonObject, numberOf, textOf } from '#base/json.ts';
import { uuidV5 } from '#base/uuid.ts';
import { isPhotoId, photoIdOfPath, photoPathOf } from '../photos/photo-ref.ts';
import { assetRecordId } from '../readings/sign-photos.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** Where the note of a photo stood that had no file; by sign and place. */
export const photoSlotKey = (payload: JsonObject | undefined): string =>
  `${payload?.signId}/${payload?.position}`;

export async function migratePhoto(
  migration: ScopeMigration,
  item: ItemRecord,
  placeholders: readonly RecordEntity[],
): Promise<void> {
  const { recordId, payload = {}, updatedAt } = item;
  const step = `photo:${recordId}`;
  if (migration.done.has(step)) return;
  const signId = textOf(payload.signId);
  // Other than a check-in without a sign, this is an error, which goes to the step that runs the
  // photo.
  if (signId === undefined) throw new TypeError('The photo names no sign');
  const { scope, parts } = migration;
  const entryId = migration.entryFor(signId, item).id;
  for (const note of placeholders) trashPlaceholder(migration, note);

  // Has to be done before the store is asked for a photo or given one below.
  await parts.photos.ensureReady();
  const legacy = textOf(payload.legacy);
  const sha256 = textOf(payload.sha256) ?? (await photoIdOfLegacy(migration, legacy));
  // The best name there is for the picture: its hash, then its old path, then the item's id. The
  // same picture twice at one entry thus gives one id.
  const ref = sha256 ?? legacy ?? recordId;
  const id = `legacy-attachment:${sha256Hex(`${entryId}:${ref}`)}`;
  const earlierId = uuidV5(`legacy-photo:${entryId}:${ref}`);
  // Two forms of id are looked for, and a record under either means that the photo is there.
  if (migration.record(id) || migration.record(earlierId)) return;

  const time = Math.trunc(numberOf(payload.createdAt) ?? updatedAt);
  const attachment = {
    entryId,
    caption: '',
    position: payload.position,
    legacyCreatedAt: time,
    legacySlot: recordId,
  };
  const recordWith = (more: JsonObject) =>
    newRecordEntity({ id, kind: 'attachment', payload: { ...attachment, ...more } }, time);
  // Without a valid hash there can be no asset. The attachment is still kept, marked as missing
  // and with the old path, so that its place and time stay known.
  if (!isPhotoId(sha256))
    return migration.keep([recordWith({ legacyRef: legacy, mediaState: 'missing' })]);

  const isOwn = migration.isOwn(item);
  const isHere = parts.photos.hasPhoto({ photoId: sha256 });
  const assetId = isOwn ? assetRecordId(scope, sha256) : `legacy-asset:${sha256}`;
  // The asset is shared by all attachments with its id, so it is made once, and before the
  // attachment that names it. Own and here gives "local", own and not here "pending_download", not
  // own "ready".
  if (!migration.record(assetId)) {
    const { width, height, bytes } = payload;
    const sizes = Object.entries({ width, height, bytes }).filter(
      ([, size]) => typeof size === 'number',
    );
    const asset = {
      sha256,
      mime: 'image/jpeg',
      ...Object.fromEntries(sizes),
      ...(isHere && { localPath: photoPathOf(sha256) }),
      uploadState: isOwn ? (isHere ? 'local' : 'pending_download') : 'ready',
    };
    migration.keep([newRecordEntity({ id: assetId, kind: 'asset', payload: asset }, time)]);
  }
  const record = recordWith({ assetId, sha256 });
  // Just an own photo whose file is here is sent; the others stay local records.
  if (!isOwn || !isHere) return migration.keep([record]);
  const command = 'append_attachment';
  migration.commit({ step, command, records: [record], payload: { id, ...record.payload } });
}

/**
 * The note stays as a trashed record and isn't removed. Its own revision is the base of the
 * command.
 */
function trashPlaceholder(migration: ScopeMigration, note: RecordEntity): void {
  const { id, revision } = note;
  migration.commit({
    step: `placeholder:${id}`,
    command: 'trash',
    records: [{ ...note, lifecycle: 'trashed' }],
    baseRevision: revision,
    payload: { id, kind: 'note' },
  });
}

/** The first versions named photos as they liked. A path never leads out of their folder. */
async function photoIdOfLegacy(
  { parts: { files, photos } }: ScopeMigration,
  path: string | undefined,
): Promise<string | undefined> {
  const known = photoIdOfPath(path);
  if (known) return known;
  // Takes a plain file name right below sign_photos: "old/sign_photos/a.jpg" gives "a.jpg", while
  // "sign_photos/../a.jpg" gives nothing. The folder before it is dropped, and today's documents
  // folder is put in its place.
  const name = /(?:^|\/)sign_photos\/([\w-][\w.-]*)$/.exec(path ?? '')?.[1];
  const documents = await files.documentsFolder();
  if (name === undefined || documents === undefined) return undefined;
  const picture = await files.read(`${documents}/sign_photos/${name}`);
  return picture && (await photos.storeSignPhoto(picture)).photoId;
}
