import { randomUuidV4 } from '#base/uuid.ts';
import type { Statement } from '#platform/database.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { childrenOfKind, type EntryIndex } from './entry-index.ts';
import type { RecordChange, RecordRepository } from './record-repository.ts';

/** The reading's own note; those of conversations and those that lost their media are others. */
function entryNote(index: EntryIndex, entry: RecordEntity): RecordEntity | undefined {
  return childrenOfKind(index, entry.id, 'note').find((note) => {
    const { type, conversationId, missingMedia } = readAs('note', note);
    return type === 'note' && conversationId === undefined && !missingMedia;
  });
}

export function entryNoteOf(
  repository: RecordRepository,
  scope: string,
  signId: string,
): RecordEntity | undefined {
  const entry = repository.activeEntryBySignId(scope, signId);
  return entry && entryNote(repository.entryIndexOf(scope), entry);
}

export function entryNoteBody(repository: RecordRepository, scope: string, signId: string): string {
  const note = entryNoteOf(repository, scope, signId);
  return (note && readAs('note', note).body) ?? '';
}

/** The first note of an entry. */
export function newNote(entryId: string, body: string, nowMs: number): RecordChange {
  const id = randomUuidV4();
  const payload = { entryId, type: 'note', body };
  const records = [newRecordEntity({ id, kind: 'note', payload }, nowMs)] as const;
  return { command: 'append_note', records, payload: { id, ...payload } };
}

/** An emptied note stays, as an empty one. What has to be kept with a note is kept in any case. */
export async function saveEntryNote(
  repository: RecordRepository,
  scope: string,
  signId: string,
  body: string,
  alongside: readonly Statement[] = [],
): Promise<void> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return;
  const note = entryNote(repository.entryIndexOf(scope), entry);
  if (body === (note ? note.payload.body : '')) return repository.store.database.batch(alongside);
  const nowMs = repository.store.now();
  // The body stands in the note itself from now on.
  const { bodyRevision, parts, sha256, ...kept } = note?.payload ?? {};
  const payload = { ...kept, entryId: entry.id, type: 'note', body };
  const record = note
    ? { ...note, payload, updatedAt: nowMs, lifecycle: 'active' as const }
    : newRecordEntity({ id: randomUuidV4(), kind: 'note', payload }, nowMs);
  await repository.writeRecordsWithCommand(scope, {
    command: note ? 'edit_note' : 'append_note',
    records: [record],
    payload: { id: record.id, ...payload },
    ...(note && { baseRevision: note.revision }),
    alongside,
  });
}
