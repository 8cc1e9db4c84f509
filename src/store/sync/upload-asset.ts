/*
 * Sends an asset's file to the server in parts and notes in the local records which id it has
 * there. `uploadAsset` checks the bytes against the record, `sendFile` begins or resumes a
 * session, puts the parts and completes it, and `markUploaded` writes the outcome. The session is
 * kept in the store's meta under a key made from the asset's id, which lets a later pass go on
 * with it. `withoutExpired` clears that entry and sends once more when the server no longer knows
 * the upload.
 */
import { ApiException } from '#backend/account/client/api-exception.ts';
import { sha256Hex } from '#base/digests.ts';
import { integerOf, type JsonObject, numberOf, objectIn, textOf } from '#base/json.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { assetRelativePath, uploadPartTimeLimitSeconds } from '../photos/asset-files.ts';
import { jpegHasMetadata } from '../photos/jpeg-segments.ts';
import { type RecordEntity, recordFromJson } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import { readAssetFile } from './asset-file.ts';
import { askBackend, callBackend } from './backend-call.ts';
import { MediaUnavailableError, SyncStateError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const uploadsPath = '/api/v3/media/uploads';

interface AssetFile {
  readonly assetId: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly sha256: string;
  readonly mime: string;
}

/** Brings the asset's file to the server unless it is there, and gives the id that it has there. */
export async function uploadAsset(
  parts: SyncParts,
  token: SyncPassToken,
  assetId: string,
): Promise<string> {
  const { store } = parts;
  const { recordScope } = token;
  const asset = store.loadedRecordInScope(recordScope, assetId);
  if (!asset) throw new SyncStateError('asset_missing');
  const { remoteAssetId, uploadState, mime, sha256 } = readAs('asset', asset);
  if (remoteAssetId && uploadState === 'ready') return remoteAssetId;
  const bytes = await token.during(readAssetFile(parts, recordScope, asset));
  if (!bytes) {
    // Reached only while there is no remote id together with `ready`. A record that has a revision
    // and is marked ready then counts as being on the server under its own id, though the file is
    // not on this device.
    if (asset.revision > 0 && uploadState === 'ready') return asset.id;
    throw new MediaUnavailableError();
  }
  const file = { assetId, bytes, sha256: sha256Hex(bytes), mime: mime ?? '' };
  // Both checks come before the first request, so a file that differs from its record, or an image
  // with metadata, leaves no session behind.
  if (file.sha256 !== sha256) throw new SyncStateError('media_hash_mismatch');
  if (file.mime.startsWith('image/') && jpegHasMetadata(bytes))
    throw new SyncStateError('metadata_present');
  const sent = await withoutExpired(parts, token, assetId, () => sendFile(parts, token, file));
  await token.during(markUploaded(parts, recordScope, asset, sent));
  return sent.remoteId;
}

interface SentFile {
  readonly remoteId: string;
  /** Missing where the server had the file already. */
  readonly remote?: RecordEntity;
}

/** Notes where the server has the file; its own record of it may have the same id. */
async function markUploaded(
  { store }: SyncParts,
  scope: string,
  asset: RecordEntity,
  { remoteId, remote }: SentFile,
): Promise<void> {
  const isSame = remote?.id === asset.id;
  // With the same id, the server's record is the base and its payload goes over the local one. The
  // last three fields are set after both, so that nothing from the server can replace them.
  const own = {
    ...(isSame ? remote : asset),
    payload: {
      ...asset.payload,
      ...(isSame && remote.payload),
      localPath: assetRelativePath(scope, asset),
      remoteAssetId: remoteId,
      uploadState: 'ready',
    },
  };
  // A server record with another id is put beside the local one in the same write; otherwise only
  // the merged record is put.
  await store.writeRecords(scope, ({ put }) => put(remote && !isSame ? [remote, own] : [own]));
}

const sessionKey = (assetId: string) => `upload:${assetId}`;

/** An upload that the server has forgotten is begun anew. */
async function withoutExpired<T>(
  { store }: SyncParts,
  token: SyncPassToken,
  assetId: string,
  send: () => Promise<T>,
): Promise<T> {
  try {
    return await send();
  } catch (error) {
    if (!(error instanceof ApiException && error.code === 'upload_expired')) throw error;
    // Without this, `uploadSession` would find the old session again and the second try would fail
    // like the first. There is no third: what the second throws goes to the caller.
    await token.during(putMeta(store.database, token.recordScope, sessionKey(assetId), null));
    return send();
  }
}

async function sendFile(
  parts: SyncParts,
  token: SyncPassToken,
  file: AssetFile,
): Promise<SentFile> {
  const session = await uploadSession(parts, token, file);
  // No parts are sent here and nothing is completed, so there is only an id to pass on.
  if (session.alreadyReady === true) return sentAs(textOf(session.assetId));
  const manifest = await sendParts(parts, token, file, session);
  const path = `${uploadsPath}/${session.uploadId}/complete`;
  const body = JSON.stringify({ sha256: file.sha256, parts: manifest });
  const request = { method: 'POST', path, body, timeoutMs: 60_000 } as const;
  const answer = await askBackend(parts.client, token, request);
  // The server is still at it: the next pass asks again.
  if (answer.status !== 'committed')
    throw new ApiException({ status: 503, code: 'media_pending_durability' });
  const asset = objectIn(answer.asset);
  const remote = asset && recordFromJson(asset);
  // The id of the server's record goes first, then the one from the session. With neither,
  // `sentAs` throws, and the asset is not marked as uploaded.
  return { ...sentAs(remote?.id ?? textOf(session.assetId)), ...(remote && { remote }) };
}

function sentAs(remoteId: string | undefined): SentFile {
  if (remoteId === undefined) throw new ApiException({ status: 503, code: 'asset_not_named' });
  return { remoteId };
}

/** The upload that was begun, while it can be gone on with, or a new one. */
async function uploadSession(
  { store: { database, now }, client }: SyncParts,
  token: SyncPassToken,
  { assetId, bytes, sha256, mime }: AssetFile,
): Promise<JsonObject> {
  const key = sessionKey(assetId);
  const known = objectIn(await token.during(getMeta(database, token.recordScope, key)));
  // `expiresAt` is in seconds and `now()` in milliseconds: at 1,000,900 ms the second is 1000, so
  // a session that expires at 1000 is still used and one that expires at 999 is not. A session
  // without the field is used until the server refuses it.
  const isExpired = (numberOf(known?.expiresAt) ?? Infinity) < Math.floor(now() / 1000);
  if (known && !isExpired) return known;
  const upload = { sha256, mime, bytes: bytes.length, purpose: 'draft' };
  const body = JSON.stringify({ operationId: randomUuidV4(), ...upload });
  const request = { method: 'POST', path: uploadsPath, body, timeoutMs: 30_000 } as const;
  const session = await askBackend(client, token, request);
  // Stored before any part is sent, so that a pass that breaks off later finds the session again.
  await token.during(putMeta(database, token.recordScope, key, session));
  return session;
}

interface SentPart {
  readonly number: number;
  readonly sha256: string;
}

async function sendParts(
  { store: { database }, client }: SyncParts,
  token: SyncPassToken,
  { assetId, bytes }: AssetFile,
  { partSize, uploadId }: JsonObject,
): Promise<readonly SentPart[]> {
  const size = integerOf(partSize) ?? 0;
  // A missing size is read as 0, with which `start` would never move on and the loop below would
  // not end.
  if (size < 1) throw new SyncStateError('invalid_part_size');
  const manifest: SentPart[] = [];
  // Ten bytes with a part size of 4 give parts 0, 1 and 2 with 4, 4 and 2 bytes. Every call begins
  // at part 0, also in a resumed session.
  for (let start = 0; start < bytes.length; start += size) {
    const part = bytes.slice(start, start + size);
    const sent = { number: manifest.length, sha256: sha256Hex(part) };
    await callBackend(client, token, {
      method: 'PUT',
      path: `${uploadsPath}/${uploadId}/parts/${sent.number}`,
      body: part,
      headers: (accessToken) => ({
        Authorization: `Bearer ${accessToken}`,
        'Content-Type': 'application/octet-stream',
        'X-Content-SHA256': sent.sha256,
        ...client.deviceHeaders(),
      }),
      timeoutMs: uploadPartTimeLimitSeconds(part.length) * 1000,
    });
    manifest.push(sent);
    const key = `upload-parts:${assetId}`;
    await token.during(putMeta(database, token.recordScope, key, manifest));
  }
  return manifest;
}
