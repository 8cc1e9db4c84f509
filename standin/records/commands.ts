/*
 * Works out what a command makes of a person's records. Each command reads the log, checks the
 * payload and returns the records as they should be afterwards; writing them is left to the
 * caller, so a command that throws has changed nothing. Changes go through withPayload, which asks
 * for the last revision, while things that are added may be sent again and come back as they are.
 * Refusals are marked as not retryable, and a stale revision has an error of its own.
 */
import { canonicalJsonSha256 } from '../../src/base/digests.ts';
import { integerOf, type JsonObject, objectIn, textOf } from '../../src/base/json.ts';
import {
  isPurged,
  newRecordEntity,
  type RecordEntity,
  recordFromJson,
} from '../../src/store/records/record-entity.ts';
import {
  type CommandName,
  importableKinds,
  type RecordKind,
} from '../../src/store/records/record-kinds.ts';
import { Refusal } from '../ground/api-service.ts';
import type { PersonLog } from './person-log.ts';

export interface CommandCall {
  readonly log: Pick<PersonLog, 'record' | 'records'>;
  readonly payload: JsonObject;
  /**
   * Unknown because it comes from the request; withPayload checks that it is an integer.
   */
  readonly baseRevision: unknown;
  readonly nowMs: number;
}

/** The command was made on something that has changed since. */
export class StaleCommand extends Error {
  /**
   * The record as the log has it, for whoever has to settle the conflict.
   */
  readonly current: RecordEntity;

  constructor(current: RecordEntity) {
    super('conflict');
    this.current = current;
  }
}

const refuse = (code: string, status = 409): never => {
  throw new Refusal(status, code, { retryable: false });
};

function idIn({ payload }: CommandCall): string {
  // With || an empty id is refused as well as a missing one.
  return textOf(payload.id) || refuse('invalid_id', 400);
}

function living(record: RecordEntity | undefined): RecordEntity {
  if (!record) return refuse('not_found', 404);
  return isPurged(record) ? refuse('entity_purged') : record;
}

/** Strict: whoever changes a record has to know its last revision. */
function withPayload(call: CommandCall, payload: JsonObject): RecordEntity {
  const record = living(call.log.record(idIn(call)));
  const baseRevision = integerOf(call.baseRevision) ?? refuse('base_revision_required', 400);
  // A record at revision 4 takes a change based on 4 and becomes 5; one based on 3 is stale.
  if (baseRevision !== record.revision) throw new StaleCommand(record);
  // The payload replaces the old one whole, so callers who want to keep fields have to merge them
  // in first.
  return { ...record, revision: record.revision + 1, updatedAt: call.nowMs, payload };
}

/**
 * Gives an empty object for a missing record instead of throwing, because it runs before
 * withPayload, which then refuses with the proper code.
 */
const storedPayload = (call: CommandCall): JsonObject =>
  call.log.record(call.payload.id)?.payload ?? {};

/** A record of an entry. Sent twice under two operations it is the same one. */
function append(call: CommandCall, kind: RecordKind): RecordEntity[] {
  const id = idIn(call);
  const { id: _, ...payload } = call.payload;
  // The entry must exist and not be purged, even when the record itself was sent before.
  living(call.log.record(payload.entryId));
  const existing = call.log.record(id);
  // What is stored wins: a different payload under the same id is not taken over.
  if (existing) return isPurged(existing) ? refuse('entity_purged') : [existing];
  return [{ ...newRecordEntity({ id, kind, payload }, call.nowMs), revision: 1 }];
}

/** Two devices may cast the same sign of the day: then there is one entry, shown again. */
function createEntry(call: CommandCall): RecordEntity[] {
  const id = idIn(call);
  const { id: _, signSnapshot, ...payload } = call.payload;
  const snapshot = objectIn(signSnapshot) ?? refuse('invalid_snapshot', 400);
  const snapshotId = textOf(snapshot.id) ?? refuse('invalid_snapshot', 400);
  const existing = call.log.record(id);
  if (existing && isPurged(existing)) refuse('entity_purged');
  // The same id is accepted again only with the same fingerprint; otherwise two different entries
  // would become one.
  if (existing && existing.payload.inputFingerprint !== payload.inputFingerprint)
    refuse('duplicate_entity');

  const castAt = Date.parse(textOf(objectIn(snapshot.input)?.instant) ?? '');
  // An entry that exists keeps its time. For a new one, an instant that is missing or can't be
  // parsed gives NaN, and the time of the call is taken.
  const occurredAt = existing?.occurredAt ?? (castAt || call.nowMs);
  const made = (recordId: string, kind: RecordKind, content: JsonObject): RecordEntity => ({
    ...newRecordEntity({ id: recordId, kind, payload: content, occurredAt }, call.nowMs),
    revision: 1,
  });
  const entry = existing
    ? shownAgain(existing, { signSnapshotId: snapshotId, signShelfHidden: false }, call.nowMs)
    : made(id, 'entry', payload);
  const { readingRecordId = null } = payload;
  const stored = call.log.record(snapshotId);
  return [
    entry,
    stored ?? made(snapshotId, 'sign_snapshot', { ...snapshot, entryId: id, readingRecordId }),
  ];
}

function shownAgain(entry: RecordEntity, changes: JsonObject, nowMs: number): RecordEntity {
  const differs = Object.entries(changes).some(([name, value]) => entry.payload[name] !== value);
  // Without a difference the same record comes back and its revision stays. If signShelfHidden was
  // true at revision 2, it becomes false at revision 3.
  if (!differs) return entry;
  const payload = { ...entry.payload, ...changes };
  return { ...entry, revision: entry.revision + 1, updatedAt: nowMs, payload };
}

function appendAttachment(call: CommandCall): RecordEntity[] {
  const { assetId, missingMedia } = call.payload;
  // An attachment may name an asset that isn't there only if it says that the media is missing.
  if (assetId !== undefined && missingMedia !== true && !call.log.record(assetId))
    refuse('asset_not_ready');
  return append(call, 'attachment');
}

function purge(call: CommandCall): RecordEntity[] {
  const record = call.log.record(idIn(call)) ?? refuse('not_found', 404);
  // Purging twice is no error and needs no revision; the second time changes nothing.
  if (isPurged(record)) return [record];
  // Devices have to know whose file nobody needs any more.
  const purged = ({ payload: { entryId, assetId }, ...kept }: RecordEntity): RecordEntity => ({
    ...kept,
    revision: kept.revision + 1,
    updatedAt: call.nowMs,
    lifecycle: 'purged',
    payload: { entryId, assetId },
  });
  // Called for its checks alone: it throws if the base revision is missing or stale, and its
  // result isn't used.
  withPayload(call, {});
  // An entry takes along the records that name it in entryId; a record of another kind goes alone.
  // The revision is checked for the named record, not for those that follow it.
  const belongs = (other: RecordEntity) =>
    record.kind === 'entry' && other.payload.entryId === record.id && !isPurged(other);
  return [record, ...call.log.records.filter(belongs)].map(purged);
}

/** What the account has already stays as it is there. */
function importGuest({ log, payload }: CommandCall): RecordEntity[] {
  const { records, manifestHash } = payload;
  if (!Array.isArray(records)) return refuse('invalid_payload', 400);
  // 100 records pass, 101 are refused.
  if (records.length > 100) refuse('transaction_capacity', 413);
  if (canonicalJsonSha256(records) !== manifestHash) refuse('manifest_hash_mismatch', 400);
  return records.map((json) => {
    const record = recordFromJson(objectIn(json) ?? {});
    if (!importableKinds.has(record.kind)) refuse('import_forbidden_kind', 400);
    const { assetId } = record.payload;
    // The asset must be in the log already; one that comes in the same import doesn't count.
    if (assetId !== undefined && !log.record(assetId)) refuse('asset_not_ready');
    // A record that is new to the account begins at revision 1, whatever it had on the device.
    return log.record(record.id) ?? { ...record, revision: 1 };
  });
}

/**
 * Sets the three fields together, so they can't contradict each other; reopening clears
 * completedAt with null.
 */
const completion = (call: CommandCall, isCompleted: boolean): RecordEntity[] => [
  withPayload(call, {
    ...storedPayload(call),
    state: isCompleted ? 'completed' : 'accepted',
    completed: isCompleted,
    completedAt: isCompleted ? call.nowMs : null,
  }),
];

/** From a command to the records as it leaves them; what it doesn't change comes as it was. */
export const commands: Readonly<
  Partial<Record<CommandName, (call: CommandCall) => readonly RecordEntity[]>>
> = {
  create_entry: createEntry,
  update_entry(call) {
    const { id: _, ...changes } = call.payload;
    // Fields that weren't sent stay as they are stored.
    return [withPayload(call, { ...storedPayload(call), ...changes })];
  },
  append_note: (call) => append(call, 'note'),
  edit_note(call) {
    const { id: _, ...payload } = call.payload;
    // Unlike with an entry, nothing is merged: the note has afterwards just what was sent.
    return [withPayload(call, payload)];
  },
  append_attachment: appendAttachment,
  adopt_action: (call) => append(call, 'action'),
  complete_action: (call) => completion(call, true),
  reopen_action: (call) => completion(call, false),
  create_conversation: (call) => append(call, 'conversation'),
  // Trashing and restoring keep the payload but still raise the revision, so both need the last
  // one.
  trash: (call) => [{ ...withPayload(call, storedPayload(call)), lifecycle: 'trashed' }],
  restore: (call) => [{ ...withPayload(call, storedPayload(call)), lifecycle: 'active' }],
  purge,
  import_guest: importGuest,
};
