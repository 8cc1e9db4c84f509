import { canonicalJsonSha256 } from '#base/digests.ts';
import { clamp } from '#base/numbers.ts';
import { type JsonObject, textOf } from '../records/json.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { isPhotoId, photoIdOfPath, photoPathOf } from './photo-ref.ts';

function isImage({ mime }: JsonObject): boolean {
  return mime == null || String(mime).startsWith('image/');
}

/**
 * Where the asset's file is, relative to the documents folder. The path in the record may come from
 * anywhere, so it only tells which photo is meant, never where to look.
 */
export function assetRelativePath(
  scope: string,
  { id, payload }: RecordEntity,
): string | undefined {
  if (!isImage(payload))
    return `records_v3/${canonicalJsonSha256(scope)}/${canonicalJsonSha256(id)}.audio`;
  const photoId = photoIdOfPath(payload.localPath) ?? textOf(payload.sha256);
  return isPhotoId(photoId) ? photoPathOf(photoId) : undefined;
}

/** Notes that the asset's file is on this device now. */
export function markAssetLocal(
  store: RecordStore,
  scope: string,
  asset: RecordEntity,
): Promise<void> {
  const { uploadState } = asset.payload;
  const payload = {
    ...asset.payload,
    localPath: assetRelativePath(scope, asset),
    ...(uploadState === 'pending_download' && { uploadState: 'ready' }),
  };
  return store.putRecordRow(scope, { ...asset, payload });
}

/** Under which id the server has the file, or nothing while it hasn't. */
export function attachmentRemoteAssetId(asset: RecordEntity): string | undefined {
  const { remoteAssetId, uploadState } = asset.payload;
  const isKnown = asset.revision >= 1 || uploadState === 'ready';
  return textOf(remoteAssetId) ?? (isKnown ? asset.id : undefined);
}

/** The asset of a photo; of several the last that the server has. */
export function findAssetBySha256(records: RecordMap, digest: string): RecordEntity | undefined {
  const assets = [...records.values()].filter(
    ({ kind, payload }) => kind === 'asset' && payload.sha256 === digest,
  );
  return assets.findLast((asset) => attachmentRemoteAssetId(asset) !== undefined) ?? assets[0];
}

/** A second for every 64 kilobytes, on top of a minute. */
export function uploadPartTimeLimitSeconds(partBytes: number): number {
  return clamp(Math.floor(partBytes / 65_536) + 60, 60, 120);
}
