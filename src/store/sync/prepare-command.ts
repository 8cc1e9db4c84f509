/*
 * Uploads the files that a queued command refers to, puts the ids that uploadAsset returns in
 * place of the local ones, and stores the result through the sealCommand change. Sealing comes
 * last, so an upload error that is passed on leaves the command unsealed. Single attachments and
 * imports each have their own path; other commands keep their payload as it is.
 */
import { type JsonObject, objectIn, textOf, textsOf } from '#base/json.ts';
import type { QueuedCommand, RecordCommand } from '../records/record-command.ts';
import { isPurged } from '../records/record-entity.ts';
import { isImport } from '../records/seal-command.ts';
import { MediaUnavailableError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';
import { uploadAsset } from './upload-asset.ts';

/** Sends the files that a command names, and gives it the form in which it is sent itself. */
export async function prepareCommand(
  parts: SyncParts,
  token: SyncPassToken,
  command: QueuedCommand,
): Promise<QueuedCommand> {
  // A sealed or answered command goes back untouched, and none of its files are uploaded again.
  if (command.isSealed || command.answer) return command;
  const { database } = parts.store;
  const payload = await token.during(withFilesSent(parts, token, command));
  const sent: RecordCommand = { ...command, payload };
  return token.during(database.change('sealCommand', token.recordScope, sent));
}

async function withFilesSent(
  parts: SyncParts,
  token: SyncPassToken,
  command: RecordCommand,
): Promise<JsonObject> {
  const { payload } = command;
  if (command.command === 'append_attachment') return prepareAttachment(parts, token, payload);
  if (!isImport(command)) return payload;
  const records: JsonObject[] = [];
  // Records are prepared one at a time and keep their order; a payload without a records array
  // yields an empty list.
  for (const record of Array.isArray(payload.records) ? payload.records : []) {
    const prepared = await prepareImported(parts, token, objectIn(record) ?? {});
    if (prepared) records.push(prepared);
  }
  return { ...payload, records };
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
    // Looked up only after the failure, so a purge that happened during the upload still counts.
    const record = parts.store.loadedRecordInScope(token.recordScope, textOf(payload.id) ?? '');
    // Both must hold: the media is unavailable and the record is purged. A missing file of a
    // record that still stands is an error.
    if (!(error instanceof MediaUnavailableError && record && isPurged(record))) throw error;
    return { ...payload, missingMedia: true };
  }
}

async function withRemoteAsset(
  parts: SyncParts,
  token: SyncPassToken,
  payload: JsonObject,
): Promise<JsonObject> {
  // Both paths mean something on this device only, so they are left out of what is returned.
  const { localPath, thumbnailPath, ...sent } = payload;
  const assetId = textOf(payload.assetId);
  if (assetId === undefined || payload.missingMedia === true) return sent;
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
    // Only the missing file's id is dropped, and the record still goes: of three ids with the
    // second unavailable, the first and third remain, in that order.
    for (const id of textsOf(payload.assetIds)) {
      const remoteId = await unlessMissing(uploadAsset(parts, token, id));
      if (remoteId) assetIds.push(remoteId);
    }
    payload = { ...payload, assetIds };
  }
  // A reading of null stays under its own name, since the loose comparison treats it like a
  // missing one.
  if (record.kind === 'message' && payload.reading != null) {
    const { reading, ...rest } = payload;
    payload = { ...rest, legacyReading: reading };
  }
  return { ...record, payload };
}

/**
 * Turns unavailable media alone into undefined; any other error still stops the whole command.
 */
async function unlessMissing<T>(work: Promise<T>): Promise<T | undefined> {
  try {
    return await work;
  } catch (error) {
    if (error instanceof MediaUnavailableError) return undefined;
    throw error;
  }
}
