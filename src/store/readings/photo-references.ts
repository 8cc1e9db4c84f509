import { objectIn, textOf, textsOf } from '#base/json.ts';
import { photoFileId, photoIdOfPath, type SignPhotoRef } from '../photos/photo-ref.ts';
import type { PhotoStore } from '../photos/photo-store.ts';
import { listIntents } from '../records/intents.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { attachmentPhotoRef } from './sign-photos.ts';

/** The ids of all photos that something kept still refers to, in any of these scopes. */
export async function referencedPhotoIds(
  store: RecordStore,
  scopes: readonly string[] = store.scopes,
): Promise<ReadonlySet<string>> {
  const waiting = new Map<string, ReadonlySet<string>>();
  for (const scope of scopes) waiting.set(scope, await assetsInWaiting(store, scope));
  // From here on nothing waits, so the records are those of one moment.
  const referenced = scopes.flatMap((scope) =>
    referencedInScope(store.loadedRecords(scope), waiting.get(scope) ?? new Set()),
  );
  return new Set(referenced);
}

/**
 * Deletes the files of photos that nothing refers to any more, and tells how many went. While a scope is
 * closed its photos may look unneeded, so no file goes.
 */
export async function deleteUnneededPhotos(
  photos: PhotoStore,
  store: RecordStore,
  removed: readonly SignPhotoRef[],
): Promise<number> {
  if (store.readOnlyScopes.size > 0) return 0;
  return photos.deletePhotos(removed, () => referencedPhotoIds(store));
}

/** Whether a reading that is there shows the photo. */
export const isPhotoShown = (records: RecordMap, photoId: string): boolean =>
  [...records.values()].some(
    (record) =>
      record.kind === 'attachment' &&
      attachmentPhotoRef(records, record)?.photoId === photoId &&
      !isPurgedWithParents(records, record),
  );

/** Assets that drafts and questions name before any record does. */
async function assetsInWaiting(store: RecordStore, scope: string): Promise<ReadonlySet<string>> {
  const drafts = await store.database.query(
    "SELECT value FROM records_v3_meta WHERE scope=? AND key LIKE 'draft:%'",
    [scope],
  );
  const intents = await listIntents(store, scope);
  return new Set([
    ...drafts.flatMap(({ value }) => textsOf(objectIn(JSON.parse(String(value)))?.assetIds)),
    ...intents
      .filter(({ state }) => state !== 'cancelled')
      .flatMap(({ assetIds }) => textsOf(assetIds)),
  ]);
}

function referencedInScope(records: RecordMap, waiting: ReadonlySet<string>): string[] {
  const live = new Set(waiting);
  const dead = new Set<string>();
  const photos: (string | undefined)[] = [];
  for (const record of records.values()) {
    if (record.kind === 'asset') continue;
    const { assetId, assetIds } = record.payload;
    // Most records name no photo, and there may be tens of thousands.
    if (assetId === undefined && assetIds === undefined && record.kind !== 'attachment') continue;
    const isDead = isPurgedWithParents(records, record);
    for (const id of [textOf(assetId), ...textsOf(assetIds)])
      if (id !== undefined) (isDead ? dead : live).add(id);
    const photo =
      !isDead && record.kind === 'attachment' ? attachmentPhotoRef(records, record) : undefined;
    photos.push(photo && photoFileId(photo));
  }
  for (const { id, kind, payload } of records.values())
    if (kind === 'asset' && (live.has(id) || !dead.has(id)))
      photos.push(
        photoIdOfPath(payload.localPath),
        photoFileId({ photoId: textOf(payload.sha256) }),
      );
  return photos.filter((id) => id !== undefined);
}

const parentSteps = 4;

/** Whether the record, or what it belongs to, was deleted. */
function isPurgedWithParents(records: RecordMap, record: RecordEntity, depth = 0): boolean {
  if (isPurged(record)) return true;
  const parentId = textOf(record.payload.entryId) ?? textOf(record.payload.conversationId);
  const parent = parentId === undefined ? undefined : records.get(parentId);
  if (!parent || parent.id === record.id || depth >= parentSteps) return false;
  return isPurgedWithParents(records, parent, depth + 1);
}
