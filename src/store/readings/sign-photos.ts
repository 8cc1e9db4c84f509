/*
 * Ties photos to a sign's entry as attachment records, and reads them back as photo references. An
 * attachment holds the place and the link, while the asset it names by a derived id holds the size
 * and the local path, so a reference is put together from both. Reading goes from the sign to its
 * active entry, to that entry's photo attachments in order, and then to one reference per photo
 * key. Changes start from the same reading and do nothing for a sign without an active entry.
 * Removing marks attachments and leaves assets as they are.
 */
import { instantOf, type JsonObject } from '#base/json.ts';
import { randomUuidV4, uuidV5 } from '#base/uuid.ts';
import { photoKey, photoPathOf, photoRefFromPath, type SignPhotoRef } from '../photos/photo-ref.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { newCommand } from '../records/record-command.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { type RecordView, readAs } from '../records/record-kinds.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { childrenOfKind } from './entry-index.ts';
import { ReadOnce } from './read-once.ts';
import type { RecordChange, RecordRepository } from './record-repository.ts';

/** How many photos a reading takes. Older data and other devices may have given it more. */
export const signPhotoLimit = 4;

/**
 * The id follows from scope and photo alone, so an attachment can name its asset before that
 * record exists, and the same photo on two signs of a scope shares one asset.
 */
export function assetRecordId(scope: string, photoId: string): string {
  return uuidV5(`asset:${scope}:${photoId}`);
}

const assetRecordOf = (records: RecordMap, attachment: RecordEntity): RecordEntity | undefined =>
  records.get(readAs('attachment', attachment).assetId ?? '');

function assetOf(records: RecordMap, attachment: RecordEntity): RecordView<'asset'> | undefined {
  const asset = assetRecordOf(records, attachment);
  return asset && readAs('asset', asset);
}

/**
 * What the asset says goes before what the attachment says, field by field. Gives undefined when
 * neither a full digest nor a stored path is found; readers skip such an attachment, while
 * `setSignPhotos` purges it.
 */
export function attachmentPhotoRef(
  records: RecordMap,
  attachment: RecordEntity,
): SignPhotoRef | undefined {
  const own = readAs('attachment', attachment);
  const asset = assetOf(records, attachment);
  const photoId = asset?.sha256 ?? own.sha256;
  // A SHA-256 digest in hex has 64 digits. An id of any other length is passed over, and the
  // stored path is tried instead.
  if (photoId?.length === 64)
    return {
      photoId,
      width: asset?.width ?? own.width,
      height: asset?.height ?? own.height,
      bytes: asset?.bytes ?? own.bytes,
      createdAt: asset?.legacyCreatedAt ?? own.legacyCreatedAt ?? attachment.createdAt,
    };
  const path = asset?.legacyRef ?? own.legacyRef;
  return path ? photoRefFromPath(path) : undefined;
}

/** The photos of an entry; other media are attached in the same way. */
export function photoAttachmentsOf(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
): RecordEntity[] {
  const index = repository.entryIndexOf(scope);
  // An attachment whose asset or media type isn't known counts as a photo; one with a known type
  // such as `video/mp4` doesn't.
  const isPhoto = (attachment: RecordEntity) =>
    assetOf(index.records, attachment)?.mime?.startsWith('image/') ?? true;
  return childrenOfKind(index, entry.id, 'attachment').filter(isPhoto).sort(byPosition);
}

const positionOf = (attachment: RecordEntity) => readAs('attachment', attachment).position;

/**
 * Positions 2 and 0 give 2, so the second goes first. Equal positions, or one missing on either
 * side, give 0, and the time of creation decides.
 */
function byPosition(a: RecordEntity, b: RecordEntity): number {
  const [first, second] = [positionOf(a), positionOf(b)];
  const between = first === undefined || second === undefined ? 0 : first - second;
  return between || a.createdAt - b.createdAt;
}

const knownPhotos = new ReadOnce<readonly SignPhotoRef[]>();

export function signPhotoRefs(
  repository: RecordRepository,
  scope: string,
  signId: string,
): readonly SignPhotoRef[] {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return [];
  const { records, children } = repository.entryIndexOf(scope);
  const ofEntry = children.of(entry.id);
  // Assets belong to no entry, and change by themselves.
  const assets = ofEntry
    .filter(({ kind }) => kind === 'attachment')
    .map((attachment) => assetRecordOf(records, attachment));
  // The result draws on both lists: the children give order and links, the assets give ids and
  // sizes.
  return knownPhotos.get(ofEntry, assets, () => readPhotoRefs(repository, scope, entry));
}

function readPhotoRefs(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
): readonly SignPhotoRef[] {
  const { records } = repository.entryIndexOf(scope);
  const photos = new Map<string, SignPhotoRef>();
  for (const attachment of photoAttachmentsOf(repository, scope, entry)) {
    const photo = attachmentPhotoRef(records, attachment);
    // Two attachments of the same photo count once, at the place of the first.
    if (photo && !photos.has(photoKey(photo))) photos.set(photoKey(photo), photo);
  }
  return [...photos.values()];
}

/** Makes these the photos of the sign, as far as there is room for new ones. */
export async function setSignPhotos(
  repository: RecordRepository,
  scope: string,
  signId: string,
  photos: readonly SignPhotoRef[],
): Promise<void> {
  // Purging comes first because it makes room under the limit. With A, B, C and D on the sign and
  // A and E wanted, B, C and D go, A keeps its attachment and position, and E is added behind it.
  // An empty list takes off all photos.
  const wanted = new Set(photos.map(photoKey));
  await purgePhotos(repository, scope, signId, (photo) => !photo || !wanted.has(photoKey(photo)));
  // One after the other, since each call works out the room and the next position from what is
  // attached by then.
  for (const photo of photos) await addSignPhoto(repository, scope, signId, photo);
}

/** Takes one photo off the sign, and leaves all others, however many there are. */
export function removeSignPhoto(
  repository: RecordRepository,
  scope: string,
  signId: string,
  removed: SignPhotoRef,
): Promise<void> {
  const key = photoKey(removed);
  // An attachment that can't be read as a photo stays here. Duplicates with the same key all go,
  // or the next one would show in place of the removed.
  return purgePhotos(repository, scope, signId, (photo) => photo && photoKey(photo) === key);
}

async function purgePhotos(
  repository: RecordRepository,
  scope: string,
  signId: string,
  isUnwanted: (photo: SignPhotoRef | undefined) => boolean | undefined,
): Promise<void> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return;
  const { records } = repository.entryIndexOf(scope);
  for (const attachment of photoAttachmentsOf(repository, scope, entry)) {
    if (!isUnwanted(attachmentPhotoRef(records, attachment))) continue;
    const { store } = repository;
    // Each attachment is a commit of its own: if one fails, those before it stay purged and the
    // rest are untouched.
    await store.commitRecords(scope, purgedPhoto(attachment, store.now()));
  }
}

export const purgedPhoto = (attachment: RecordEntity, nowMs: number): RecordCommit => ({
  records: [{ ...attachment, lifecycle: 'purging', updatedAt: nowMs }],
  command: newCommand('purge', { id: attachment.id, kind: 'attachment' }, attachment.revision),
});

/** Adds a photo behind the others and tells whether the sign has it now. */
export async function addSignPhoto(
  repository: RecordRepository,
  scope: string,
  signId: string,
  photo: SignPhotoRef,
): Promise<boolean> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return false;
  const present = signPhotoRefs(repository, scope, signId);
  // Asked before the limit, so a photo that is already there gives true even on a full sign.
  if (present.some((other) => photoKey(other) === photoKey(photo))) return true;
  if (present.length >= signPhotoLimit) return false;
  const attached = photoAttachmentsOf(repository, scope, entry);
  // All attachments count here, also duplicates and unreadable ones. Positions 0 and 2 lead to 3,
  // so gaps aren't filled; with none, or none that has a position, the result is 0.
  const positions = attached.map((other) => positionOf(other) ?? -1);
  await appendSignPhoto(repository, scope, entry, photo, Math.max(-1, ...positions) + 1);
  return true;
}

interface AttachmentPlace {
  readonly scope: string;
  readonly entryId: string;
  readonly position: number;
  readonly nowMs: number;
}

/** A photo as it is tied to an entry. */
export function newAttachment(
  { photoId, storedPath, createdAt }: SignPhotoRef,
  { scope, entryId, position, nowMs }: AttachmentPlace,
): RecordChange {
  // Times in backups can be anything.
  const occurredAt = instantOf(createdAt);
  // Either the digest and asset id or the stored path goes in, never both. Width, height and bytes
  // are left to the asset.
  const payload: JsonObject = {
    entryId,
    ...(photoId && { assetId: assetRecordId(scope, photoId), sha256: photoId }),
    caption: '',
    position,
    ...(!photoId && { legacyRef: storedPath }),
  };
  const id = randomUuidV4();
  const attachment = newRecordEntity({ id, kind: 'attachment', payload, occurredAt }, nowMs);
  return { command: 'append_attachment', records: [attachment], payload: { id, ...payload } };
}

async function appendSignPhoto(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  photo: SignPhotoRef,
  position: number,
): Promise<void> {
  const { store } = repository;
  const nowMs = store.now();
  const change = newAttachment(photo, { scope, entryId: entry.id, position, nowMs });
  // The server knows nothing of a photo that is only a path on some device.
  if (!photo.photoId) return store.putRecordRow(scope, change.records[0]);
  const assetId = assetRecordId(scope, photo.photoId);
  // The asset is stored before the attachment that names it, and one already there is kept as it
  // is.
  if (!store.loadedRecordInScope(scope, assetId))
    await store.putRecordRow(scope, assetRecord(assetId, photo, store.now()));
  await repository.writeRecordsWithCommand(scope, change);
}

/**
 * Unknown sizes are left out, but a size of 0 is kept. The media type has to begin with `image/`,
 * or `photoAttachmentsOf` would drop the photo.
 */
export function assetRecord(id: string, photo: SignPhotoRef, nowMs: number): RecordEntity {
  const { photoId = '', bytes, width, height } = photo;
  const payload = {
    sha256: photoId,
    mime: 'image/jpeg',
    ...(bytes !== undefined && { bytes }),
    ...(width !== undefined && { width }),
    ...(height !== undefined && { height }),
    localPath: photoPathOf(photoId),
    uploadState: 'local',
  };
  return newRecordEntity({ id, kind: 'asset', payload }, nowMs);
}
