import { canonicalJsonSha256 } from '#base/digests.ts';
import { clamp } from '#base/numbers.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { isPhotoId, photoIdOfPath, photoPathOf } from './photo-ref.ts';

/** Where an account keeps what is no photo, relative to the documents folder. */
export const scopeFolder = (scope: string) => `records_v3/${canonicalJsonSha256(scope)}`;

/**
 * Where the asset's file is, relative to the documents folder. The path in the record may come from
 * anywhere, so it only tells which photo is meant, never where to look.
 */
export function assetRelativePath(scope: string, asset: RecordEntity): string | undefined {
  const { mime, localPath, sha256 } = readAs('asset', asset);
  if (mime?.startsWith('image/') === false)
    return `${scopeFolder(scope)}/${canonicalJsonSha256(asset.id)}.audio`;
  const photoId = photoIdOfPath(localPath) ?? sha256;
  return isPhotoId(photoId) ? photoPathOf(photoId) : undefined;
}

/** Notes that the asset's file is on this device now. */
export function markAssetLocal(
  store: RecordStore,
  scope: string,
  asset: RecordEntity,
): Promise<void> {
  const { uploadState } = readAs('asset', asset);
  const payload = {
    ...asset.payload,
    localPath: assetRelativePath(scope, asset),
    ...(uploadState === 'pending_download' && { uploadState: 'ready' }),
  };
  return store.putRecordRow(scope, { ...asset, payload });
}

/** Under which id the server has the file, or nothing while it hasn't. */
export function attachmentRemoteAssetId(asset: RecordEntity): string | undefined {
  const { remoteAssetId, uploadState } = readAs('asset', asset);
  const isKnown = asset.revision >= 1 || uploadState === 'ready';
  return remoteAssetId ?? (isKnown ? asset.id : undefined);
}

/** The asset of a photo; of several the last that the server has. */
export function findAssetBySha256(records: RecordMap, digest: string): RecordEntity | undefined {
  const assets = [...records.values()].filter(
    (record) => record.kind === 'asset' && readAs('asset', record).sha256 === digest,
  );
  return assets.findLast((asset) => attachmentRemoteAssetId(asset) !== undefined) ?? assets[0];
}

/** A second for every 64 kilobytes, on top of a minute. */
export function uploadPartTimeLimitSeconds(partBytes: number): number {
  return clamp(Math.floor(partBytes / 65_536) + 60, 60, 120);
}
