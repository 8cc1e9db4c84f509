/*
 * Brings over what was put to a sign: its note, its finished actions, and the favourite, title and
 * heading of its entry. Each function works on one item and finds the entry through the shared
 * migration, so the readings have to be brought over before. An item that is the scope's own is
 * committed with a command, while another is just kept as a record or passed over. Finished
 * actions need the text of the sign, which is computed once for an entry and then shared.
 */
import { sha256Hex } from '#base/digests.ts';
import { filledTextOf, type JsonObject, numberOf, objectIn, textOf } from '#base/json.ts';
import { wrapDegrees } from '#calendar/angles.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { legacyActionRecordId, signActionRecordId } from '../readings/sign-actions.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { itemKey } from './legacy-marks.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** A sign that has a note by now keeps that one. */
export function migrateNote(migration: ScopeMigration, item: ItemRecord): void {
  const { recordId, payload, updatedAt } = item;
  const step = `note:${recordId}`;
  // A note without text makes no record, and neither does one whose step an earlier run has marked
  // as done.
  if (migration.done.has(step) || filledTextOf(payload?.text) === undefined) return;
  const entryId = migration.entryFor(textOf(payload?.snapshotId) ?? recordId, item).id;
  // Derived from the entry alone, so an entry has room for one note brought over, whichever item
  // it came from.
  const id = `legacy-note:${sha256Hex(entryId)}`;
  if (migration.record(id)) return;
  const note = { entryId, type: 'note', body: payload?.text };
  const records = [newRecordEntity({ id, kind: 'note', payload: note }, updatedAt)];
  if (!migration.isOwn(item)) migration.keep(records);
  else migration.commit({ step, command: 'append_note', records, payload: { id, ...note } });
}

/**
 * Needs both a sign and an action and skips the item without them. The time is checkedAt, or the
 * item's updatedAt if that is missing, cut to whole milliseconds.
 */
export function migrateCheckin(migration: ScopeMigration, item: ItemRecord): void {
  const { recordId, payload, updatedAt } = item;
  const signId = textOf(payload?.snapshotId);
  const actionId = textOf(payload?.actionId);
  if (signId === undefined || actionId === undefined) return;
  const entry = migration.entryFor(signId, item);
  const time = Math.trunc(numberOf(payload?.checkedAt) ?? updatedAt);
  const completion = { state: 'completed', completedAt: time };
  if (migration.isOwn(item)) {
    completeAction(migration, entry, { actionId, recordId, completion });
    return;
  }
  // An item that isn't own gets an id from the old sign and action ids, and the action id as its
  // text; the sign isn't computed for it.
  const id = legacyActionRecordId(signId, actionId);
  const action = {
    entryId: entry.id,
    origin: 'sign',
    text: actionId,
    ...completion,
    legacyCheckinId: recordId,
  };
  if (!migration.record(id))
    migration.keep([newRecordEntity({ id, kind: 'action', payload: action }, time)]);
}

/**
 * The completion is spread into the payload of the action as it is, so its field names are those
 * of the stored record.
 */
interface Checkin {
  readonly actionId: string;
  readonly recordId: string;
  readonly completion: { readonly state: string; readonly completedAt: number };
}

/**
 * An action that was adopted before is completed on top of its present revision. Otherwise two
 * commands are needed, one that adopts it and a follow-up that completes it, while the local
 * record is completed at once.
 */
function completeAction(
  migration: ScopeMigration,
  entry: RecordEntity,
  { actionId, recordId, completion }: Checkin,
): void {
  const id = signActionRecordId(entry.id, actionId);
  const known = migration.record(id);
  const complete = { command: 'complete_action', payload: { id } } as const;
  if (known) {
    const payload = { ...known.payload, ...completion };
    migration.commit({
      step: `checkin:${recordId}`,
      ...complete,
      records: [{ ...known, payload }],
      baseRevision: known.revision,
    });
    return;
  }
  const actions = signOf(migration, entry)?.content.actions;
  // The sign may no longer offer this action. Its id then serves as the text, so that the check-in
  // isn't lost.
  const text = actions?.find((action) => action.id === actionId)?.text ?? actionId;
  const adopted = { id, entryId: entry.id, origin: 'sign', text };
  const payload = { ...adopted, legacyActionId: actionId, ...completion };
  migration.commit({
    step: `checkin:${recordId}`,
    command: 'adopt_action',
    records: [newRecordEntity({ id, kind: 'action', payload }, completion.completedAt)],
    payload: adopted,
    followUp: { step: `complete:${recordId}`, ...complete, baseRevision: 0 },
  });
}

/**
 * Takes the sign that migrateReading left, or computes it from the input in the entry's snapshot
 * and leaves it for the next check-in. Without an input there is no sign, and the caller falls
 * back to the action id.
 */
function signOf(migration: ScopeMigration, entry: RecordEntity): SignResult | undefined {
  const known = migration.signs.get(entry.id);
  if (known) return known;
  const snapshot = migration.record(readAs('entry', entry).signSnapshotId ?? '');
  const input = objectIn(snapshot?.payload.input);
  if (!input) return undefined;
  const { deviceZone } = migration.parts.repository;
  const sign = SignEngine.compute(SignEngine.fromJson(input, deviceZone));
  migration.signs.set(entry.id, sign);
  return sign;
}

/** What a sign was marked with: that it is a favourite, its title, where it was facing. */
export function migrateEntryMarks(migration: ScopeMigration, item: ItemRecord): void {
  const entry = migration.entries.get(item.recordId);
  // Marks that aren't own are passed over here; for a synced reading keepSynced writes them into
  // the new entry.
  if (!migration.isOwn(item) || entry?.lifecycle !== 'active') return;
  const { id, revision, payload } = entry;
  const title = filledTextOf(item.payload?.title);
  const heading = numberOf(item.payload?.heading);
  const marks: JsonObject = {
    ...(item.kind === 'favorite' && { favorite: true }),
    ...(title !== undefined && { title }),
    ...(heading !== undefined && { heading: wrapDegrees(heading) }),
  };
  // Marks the entry has already are dropped, so a repeated run sends no empty update. The heading
  // is wrapped before it is compared.
  const changed = Object.entries(marks).filter(([name, value]) => payload[name] !== value);
  if (changed.length === 0) return;
  const changes = Object.fromEntries(changed);
  const updatedAt = migration.parts.repository.store.now();
  migration.commit({
    step: itemKey(item).replace('/', ':'),
    command: 'update_entry',
    records: [{ ...entry, payload: { ...payload, ...changes }, updatedAt }],
    baseRevision: revision,
    payload: { id, ...changes },
  });
}
