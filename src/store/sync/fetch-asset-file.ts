/*
 * Brings one asset's file onto the device, then marks its record as local. A file that
 * readAssetFile finds is not downloaded again. Otherwise the bytes are fetched, compared with the
 * digest in the record and written, all before the record is touched, so a download that throws
 * leaves localPath as it was.
 */
import { sha256Hex } from '#base/digests.ts';
import {
  assetRelativePath,
  attachmentRemoteAssetId,
  markAssetLocal,
} from '../photos/asset-files.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { readAssetFile } from './asset-file.ts';
import { callBackend } from './backend-call.ts';
import { SyncStateError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

/** Makes sure that the asset's file is on this device. */
export async function fetchAssetFile(
  parts: SyncParts,
  token: SyncPassToken,
  assetId: string,
): Promise<void> {
  const { store } = parts;
  const { recordScope } = token;
  const asset = store.loadedRecordInScope(recordScope, assetId);
  if (!asset) throw new SyncStateError('asset_missing');
  if (!(await token.during(readAssetFile(parts, recordScope, asset))))
    await token.during(download(parts, token, asset));
  // It may have changed meanwhile.
  const current = store.loadedRecordInScope(recordScope, assetId) ?? asset;
  // Once localPath has the derived path, a repeated call leaves the record alone.
  if (readAs('asset', current).localPath !== assetRelativePath(recordScope, current))
    await markAssetLocal(store, recordScope, current);
}

async function download(
  parts: SyncParts,
  token: SyncPassToken,
  asset: RecordEntity,
): Promise<void> {
  const { photos, files } = parts;
  // An asset without a mime counts as an image and goes the way of photos.
  const { sha256, mime = 'image/' } = readAs('asset', asset);
  const remoteId = attachmentRemoteAssetId(asset) ?? asset.id;
  const { body } = await callBackend(parts.client, token, {
    method: 'GET',
    path: `/api/v3/media/${encodeURIComponent(remoteId)}`,
    timeoutMs: 60_000,
  });
  const hash = sha256Hex(body);
  // Runs before either write, so bytes that differ from a recorded digest never reach the disk.
  if (sha256 !== undefined && hash !== sha256) throw new SyncStateError('media_hash_mismatch');
  if (mime.startsWith('image/')) {
    if (!(await photos.writeSignPhotoFile(hash, body)))
      throw new SyncStateError('media_write_failed');
    return;
  }
  const documents = await files.documentsFolder();
  if (documents === undefined) throw new SyncStateError('media_write_failed');
  await files.write(`${documents}/${assetRelativePath(token.recordScope, asset)}`, body);
}
