/*
 * Keeps signs as entries, each with a snapshot of its sign, and changes single members of those
 * entries. ensureSignEntry looks for an entry by the request and then by the sign id; it creates
 * one if there is none, and otherwise shows it again and rebuilds a snapshot that is missing or
 * has no result. Entry and snapshot go into the same change and name each other by id. The setters
 * for title, favorite and heading share patchEntry, which touches only an active entry.
 */
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import { wrapDegrees } from '#calendar/angles.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { isPurged, newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { signSnapshotOf } from './kept-entry.ts';
import type { RecordChange, RecordRepository } from './record-repository.ts';
import {
  buildEntryPayload,
  buildSignSnapshot,
  completedSnapshotId,
  inputFingerprint,
  nextEntryId,
  readingEntryId,
} from './sign-snapshot.ts';

/** Keeps the sign, and gives its entry; one that was kept before is only shown again. */
export async function ensureSignEntry(
  repository: RecordRepository,
  scope: string,
  sign: SignResult,
  readingRecordId = sign.id,
): Promise<RecordEntity> {
  const input = SignEngine.toJson(sign.input);
  const entry =
    findEntryForInput(repository, scope, readingRecordId, input) ??
    // Older apps wrote requests in other words, and so with another fingerprint.
    repository.activeEntryBySignId(scope, readingRecordId);
  if (!entry) return createEntry(repository, scope, sign, readingRecordId);
  // The search by input doesn't look at the lifecycle, so an entry that isn't active can turn up
  // here. It is returned untouched, neither shown again nor repaired.
  if (entry.lifecycle !== 'active') return entry;
  // From here on the updated entry has to be used: completeSignSnapshot writes a copy of what it
  // gets, and the old one would hide the sign again.
  const shown = readAs('entry', entry).signShelfHidden
    ? await repository.updateEntry(scope, entry, { signShelfHidden: false })
    : entry;
  const snapshot = signSnapshotOf(repository.entryIndexOf(scope), shown);
  if (snapshot && readAs('sign_snapshot', snapshot).result) return shown;
  // The reading id stored in the entry goes before the one passed in.
  const recordId = readAs('entry', shown).readingRecordId ?? readingRecordId;
  const rebuilt = buildSignSnapshot(sign, 'reconstructed_current_materials', recordId);
  return completeSignSnapshot(repository, scope, shown, rebuilt);
}

export function findEntryForInput(
  repository: RecordRepository,
  scope: string,
  readingRecordId: string,
  input: JsonObject,
): RecordEntity | undefined {
  const { list, records } = repository.entryIndexOf(scope);
  const fingerprint = inputFingerprint(input);
  // The fingerprint comes from the input alone, so the same request under another reading id finds
  // this entry too. Only without such a match is the id derived from reading and input tried.
  return (
    list.entries.find(({ entry }) => readAs('entry', entry).inputFingerprint === fingerprint)
      ?.entry ?? records.get(unspentEntryId(records, readingRecordId, input))
  );
}

async function createEntry(
  repository: RecordRepository,
  scope: string,
  sign: SignResult,
  readingRecordId: string,
): Promise<RecordEntity> {
  const { records } = repository.entryIndexOf(scope);
  const change = newEntry(sign, readingRecordId, repository.store.now(), records);
  return repository.writeRecordsWithCommand(scope, change);
}

/** What is deleted for good stays so: the same reading then gets the next id, on every device. */
function unspentEntryId(records: RecordMap, readingRecordId: string, input: JsonObject): string {
  // If the first id and the one after it are both purged, the third is given, whether it is free
  // or holds a record that isn't purged. Lookup and creation share this walk, so that they settle
  // on the same id.
  let id = readingEntryId(readingRecordId, input);
  for (let spent = records.get(id); spent && isPurged(spent); spent = records.get(id))
    id = nextEntryId(id);
  return id;
}

/** The records of a sign that isn't kept in a scope that has these. */
export function newEntry(
  sign: SignResult,
  readingRecordId: string,
  nowMs: number,
  known: RecordMap = new Map(),
): RecordChange {
  const first = buildSignSnapshot(sign, 'frozen_at_creation', readingRecordId);
  const input = objectIn(first.input)!;
  // With the default empty map nothing counts as purged, and the first id stands.
  const id = unspentEntryId(known, readingRecordId, input);
  const isFirst = id === readingEntryId(readingRecordId, input);
  // buildSignSnapshot isn't told the entry's id. Under a later id the snapshot therefore gets one
  // derived from that entry, apart from the snapshot of the purged one.
  const snapshot = isFirst ? first : { ...first, id: completedSnapshotId(id, first.result) };
  // signId comes last, so the reading id holds even if the built payload has a signId of its own.
  const payload = {
    ...buildEntryPayload(sign, readingRecordId, snapshot.id),
    signId: readingRecordId,
  };
  // The time of the cast, not of the saving, in whole milliseconds: 1500.7 becomes 1500.
  const occurredAt = Math.floor(sign.input.instantMs);
  const entry = newRecordEntity({ id, kind: 'entry', payload, occurredAt }, nowMs);
  return {
    command: 'create_entry',
    records: [entry, snapshotRecord(entry, snapshot, readingRecordId, nowMs)],
    payload: { id, ...payload, signSnapshot: snapshot },
  };
}

function snapshotRecord(
  entry: RecordEntity,
  snapshot: JsonObject & { readonly id: string },
  readingRecordId: unknown,
  nowMs: number,
): RecordEntity {
  const payload = { ...snapshot, entryId: entry.id, readingRecordId };
  const { occurredAt } = entry;
  return newRecordEntity({ id: snapshot.id, kind: 'sign_snapshot', payload, occurredAt }, nowMs);
}

/** Gives an entry a whole snapshot in place of one that is missing or lost its result. */
function completeSignSnapshot(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
  snapshot: JsonObject,
): Promise<RecordEntity> {
  const { insightSignVerified: _, ...kept } = snapshot;
  // A missing member becomes null, so that the command states it; JSON would drop undefined.
  const { signSnapshotId = null, readingRecordId = null, inputFingerprint = null } = entry.payload;
  // The id follows from the entry and the result, so repeating the repair with the same result
  // gives the same id. Any provenance but 'device_preserved_original' becomes the reconstructed
  // one, and the replaced snapshot stays linked, or null if there was none.
  const completed = {
    ...kept,
    id: completedSnapshotId(entry.id, snapshot.result),
    provenance:
      snapshot.provenance === 'device_preserved_original'
        ? 'device_preserved_original'
        : 'reconstructed_current_materials',
    previousSnapshotId: signSnapshotId,
  };
  const pointed = { ...entry, payload: { ...entry.payload, signSnapshotId: completed.id } };
  return repository.writeRecordsWithCommand(scope, {
    command: 'create_entry',
    records: [pointed, snapshotRecord(entry, completed, readingRecordId, repository.store.now())],
    payload: {
      id: entry.id,
      ...entry.payload,
      readingRecordId,
      inputFingerprint,
      signSnapshot: completed,
    },
  });
}

/** The title that the user gave, if it isn't the sign's own. */
export function customEntryTitle(
  repository: RecordRepository,
  scope: string,
  signId: string,
): string | undefined {
  // Unlike the setters, this also reads an entry that isn't active.
  const entry = repository.entryBySignId(scope, signId);
  return entry && givenTitleOf(repository, scope, entry);
}

export function givenTitleOf(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
): string | undefined {
  const { title } = readAs('entry', entry);
  // A blank title counts as none, and so does one equal to the sign's own, which is what
  // setEntryTitle stores when a title is cleared.
  const isGiven = title?.trim() && title !== ownTitleOf(repository, scope, entry);
  return isGiven ? title : undefined;
}

export function ownTitleOf(
  repository: RecordRepository,
  scope: string,
  entry: RecordEntity,
): string | undefined {
  // Comes from the stored result, so without a snapshot or its result there is no own title.
  const snapshot = signSnapshotOf(repository.entryIndexOf(scope), entry);
  const result = snapshot && readAs('sign_snapshot', snapshot).result;
  return textOf(objectIn(result?.content)?.title);
}

/** Without a title the sign's own comes back. */
export function setEntryTitle(
  repository: RecordRepository,
  scope: string,
  signId: string,
  title: string | undefined,
): Promise<void> {
  return patchEntry(repository, scope, signId, 'title', (entry) => {
    // Stored trimmed: ' Rain ' becomes 'Rain'. A blank title gives way to the sign's own, or to an
    // empty one if that is unknown.
    return title?.trim() || (ownTitleOf(repository, scope, entry) ?? '');
  });
}

export function isSignFavorite(
  repository: RecordRepository,
  scope: string,
  signId: string,
): boolean {
  const entry = repository.activeEntryBySignId(scope, signId);
  return entry !== undefined && readAs('entry', entry).favorite;
}

export async function setSignFavorite(
  repository: RecordRepository,
  scope: string,
  signId: string,
  favorite: boolean,
): Promise<void> {
  // patchEntry compares the raw payload, where a missing favorite counts as null and so differs
  // from false. This check spares that write.
  if (isSignFavorite(repository, scope, signId) !== favorite)
    await patchEntry(repository, scope, signId, 'favorite', () => favorite);
}

/** Where the user faced, in degrees from north. */
export function setSignHeading(
  repository: RecordRepository,
  scope: string,
  signId: string,
  degrees: number | undefined,
): Promise<void> {
  // 0 is a real heading, due north, so only undefined clears the member.
  const heading = degrees === undefined ? null : wrapDegrees(degrees);
  return patchEntry(repository, scope, signId, 'heading', () => heading);
}

/** Changes one member of the sign's entry, unless it has that value; without an entry, nothing. */
async function patchEntry(
  repository: RecordRepository,
  scope: string,
  signId: string,
  member: string,
  valueFor: (entry: RecordEntity) => unknown,
): Promise<void> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return;
  const value = valueFor(entry);
  // Missing and null count as the same, so clearing a heading that was never set writes nothing.
  // Values are compared with !==, so valueFor has to give primitives; a fresh object would be
  // written each time.
  if ((entry.payload[member] ?? null) !== value)
    await repository.updateEntry(scope, entry, { [member]: value });
}
