import { canonicalJsonSha256 } from '#base/digests.ts';
import type { DatabaseAccess } from '#platform/database.ts';
import { prepareImportRecords } from '../records/import-batches.ts';
import { type JsonObject, objectIn, textOf, textsOf } from '../records/json.ts';
import { commandFromJson, commandToJson, type RecordCommand } from '../records/record-command.ts';
import { isPurged, recordFromJson } from '../records/record-entity.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import { preparedKey } from '../records/settle-command.ts';
import { MediaUnavailableError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';
import { uploadAsset } from './upload-asset.ts';

/**
 * Gives a command the form that the server takes: its files are there, and it names them as the
 * server does. That form is kept, so that whatever is sent again is the very same.
 */
export async function prepareCommand(
  parts: SyncParts,
  token: SyncPassToken,
  command: RecordCommand,
): Promise<RecordCommand> {
  const { database } = parts.store;
  const { recordScope } = token;
  const key = preparedKey(command.operationId);
  const known = objectIn(await token.during(getMeta(database, recordScope, key)));
  if (known) return commandFromJson(known);
  const payload = await token.during(preparePayload(parts, token, command));
  const prepared = { ...command, payload };
  await token.during(putMeta(database, recordScope, key, commandToJson(prepared)));
  return prepared;
}

async function preparePayload(
  parts: SyncParts,
  token: SyncPassToken,
  { command, payload }: RecordCommand,
): Promise<JsonObject> {
  if (command === 'append_attachment')
    return pinSourceRevisions(parts, token, await prepareAttachment(parts, token, payload));
  if (!command.startsWith('import_')) return pinSourceRevisions(parts, token, payload);
  const records: JsonObject[] = [];
  for (const record of Array.isArray(payload.records) ? payload.records : []) {
    const prepared = await prepareImported(parts, token, objectIn(record) ?? {});
    if (prepared) records.push(prepared);
  }
  const sent = prepareImportRecords(records);
  return { ...payload, records: sent, manifestHash: canonicalJsonSha256(sent) };
}

/** A photo that was removed again before it was ever sent has no file any more. */
async function prepareAttachment(
  parts: SyncParts,
  token: SyncPassToken,
  payload: JsonObject,
): Promise<JsonObject> {
  try {
    return await withRemoteAsset(parts, token, payload);
  } catch (error) {
    const record = parts.store.loadedRecordInScope(token.recordScope, textOf(payload.id) ?? '');
    if (!(error instanceof MediaUnavailableError && record && isPurged(record))) throw error;
    return { ...payload, missingMedia: true };
  }
}

async function withRemoteAsset(
  parts: SyncParts,
  token: SyncPassToken,
  payload: JsonObject,
): Promise<JsonObject> {
  const { localPath, thumbnailPath, ...sent } = payload;
  const assetId = textOf(payload.assetId);
  if (assetId === undefined || payload.missingMedia === true) return payload;
  return { ...sent, assetId: await uploadAsset(parts, token, assetId) };
}

/** Nothing for an attachment whose file is nowhere. */
async function prepareImported(
  parts: SyncParts,
  token: SyncPassToken,
  record: JsonObject,
): Promise<JsonObject | undefined> {
  let payload = objectIn(record.payload) ?? {};
  if (record.kind === 'attachment') {
    if (payload.missingMedia === true) return undefined;
    const sent = await unlessMissing(withRemoteAsset(parts, token, payload));
    if (!sent) return undefined;
    payload = sent;
  }
  if (Array.isArray(payload.assetIds)) {
    const assetIds: string[] = [];
    for (const id of textsOf(payload.assetIds)) {
      const remoteId = await unlessMissing(uploadAsset(parts, token, id));
      if (remoteId) assetIds.push(remoteId);
    }
    payload = { ...payload, assetIds };
  }
  if (record.kind === 'message' && payload.reading != null) {
    const { reading, ...rest } = payload;
    payload = { ...rest, legacyReading: reading };
  }
  return { ...record, payload: await pinSourceRevisions(parts, token, payload) };
}

async function unlessMissing<T>(work: Promise<T>): Promise<T | undefined> {
  try {
    return await work;
  } catch (error) {
    if (error instanceof MediaUnavailableError) return undefined;
    throw error;
  }
}

/** Sources that were new when they were named have a revision by now. */
async function pinSourceRevisions(
  { store }: Pick<SyncParts, 'store'>,
  { recordScope }: SyncPassToken,
  payload: JsonObject,
): Promise<JsonObject> {
  const { sourceRef, sourceRefs } = payload;
  const pin = async (source: unknown) => {
    const reference = objectIn(source);
    if (reference?.revision !== 0) return source;
    const copy = await getShadowRecord(store, recordScope, textOf(reference.objectId) ?? '');
    return copy ? { ...reference, revision: copy.revision } : source;
  };
  return {
    ...payload,
    ...(sourceRef !== undefined && { sourceRef: await pin(sourceRef) }),
    ...(Array.isArray(sourceRefs) && { sourceRefs: await Promise.all(sourceRefs.map(pin)) }),
  };
}

/** The last copy of a record that the server is known to have. */
export async function getShadowRecord(
  { database }: { readonly database: Pick<DatabaseAccess, 'query'> },
  scope: string,
  id: string,
) {
  const sql = 'SELECT value FROM records_v3_shadow WHERE scope=? AND id=?';
  const [row] = await database.query(sql, [scope, id]);
  return row && recordFromJson(JSON.parse(String(row.value)));
}
