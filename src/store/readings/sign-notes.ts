import { randomUuidV4 } from '#base/uuid.ts';
import type { Statement } from '#platform/database.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { newCommand } from '../records/record-command.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { childrenOfKind, type EntryIndex } from './entry-index.ts';
import { ReadOnce } from './read-once.ts';
import { commitOf, type RecordChange, type RecordRepository } from './record-repository.ts';

export function isNoteOfCard(record: RecordEntity): boolean {
  if (record.kind !== 'note') return false;
  const { type, conversationId, missingMedia } = readAs('note', record);
  return type === 'note' && conversationId === undefined && !missingMedia;
}

/**
 * The reading's own notes; those of conversations and those that lost their media are others. There
 * is one, unless devices that were apart have each written theirs.
 */
function entryNotes(index: EntryIndex, entry: RecordEntity): readonly RecordEntity[] {
  const notes = childrenOfKind(index, entry.id, 'note').filter(isNoteOfCard);
  return notes.length > 1 ? notes.sort(byCreation) : notes;
}

/** The same on every device. */
const byCreation = (a: RecordEntity, b: RecordEntity): number =>
  a.createdAt - b.createdAt || (a.id < b.id ? -1 : 1);

export function entryNotesOf(
  repository: RecordRepository,
  scope: string,
  signId: string,
): readonly RecordEntity[] {
  const entry = repository.activeEntryBySignId(scope, signId);
  return entry ? entryNotes(repository.entryIndexOf(scope), entry) : [];
}

export const bodyOf = (note: RecordEntity): string => readAs('note', note).body ?? '';

const textOfNotes = (notes: readonly RecordEntity[]): string =>
  notes
    .map(bodyOf)
    .filter((body) => body !== '')
    .join('\n');

const knownBodies = new ReadOnce<string>();

export function entryNoteBody(repository: RecordRepository, scope: string, signId: string): string {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return '';
  const index = repository.entryIndexOf(scope);
  return knownBodies.get(index.children.of(entry.id), [], () =>
    textOfNotes(entryNotes(index, entry)),
  );
}

/** The first note of an entry. */
export function newNote(entryId: string, body: string, nowMs: number): RecordChange {
  const id = randomUuidV4();
  const payload = { entryId, type: 'note', body };
  const records = [newRecordEntity({ id, kind: 'note', payload }, nowMs)] as const;
  return { command: 'append_note', records, payload: { id, ...payload } };
}

/** The notes that somebody had before them who saw this text; what came since then is no part of it. */
function notesSeenAs(notes: readonly RecordEntity[], seen: string): readonly RecordEntity[] {
  const written = notes.filter((note) => bodyOf(note) !== '');
  if (written.length > 0 && textOfNotes(written).trim() === seen.trim()) return written;
  return notes.filter((note) => bodyOf(note).trim() === seen.trim()).slice(0, 1);
}

export interface NoteChange {
  /** The sign's note as its writer saw it before; what others wrote since then stays beside it. */
  readonly seen?: string | undefined;
  /** What has to be kept with the note, and in any case. */
  readonly alongside?: readonly Statement[];
  /** Nobody has typed it here. */
  readonly isRestored?: boolean;
}

/** An emptied note stays, as an empty one. */
export async function saveEntryNote(
  repository: RecordRepository,
  scope: string,
  signId: string,
  body: string,
  {
    seen = entryNoteBody(repository, scope, signId),
    alongside = [],
    isRestored = false,
  }: NoteChange = {},
): Promise<void> {
  const entry = repository.activeEntryBySignId(scope, signId);
  if (!entry) return;
  const nowMs = repository.store.now();
  const rewritten = notesSeenAs(entryNotes(repository.entryIndexOf(scope), entry), seen);
  if (body === textOfNotes(rewritten)) return repository.store.database.batch(alongside);
  const commit = (change: RecordCommit) =>
    repository.store.commitRecords(scope, { ...change, alongside, isRestored });
  if (rewritten.length === 0) return commit(commitOf(newNote(entry.id, body, nowMs)));
  const edits = rewritten
    .map((note, place) => [note, place === 0 ? body : ''] as const)
    .filter(([note, text]) => bodyOf(note) !== text)
    .map(([note, text]) => editedNote(note, text, nowMs));
  const records = edits.flatMap((edit) => edit.records);
  const [command, ...followUps] = edits.map((edit) => edit.command);
  await commit({ records, command: command!, followUps });
}

/** The note in other words. */
export function editedNote(note: RecordEntity, body: string, nowMs: number): RecordCommit {
  // The body stands in the note itself from now on.
  const { bodyRevision, parts, sha256, ...kept } = note.payload;
  const payload = { ...kept, type: 'note', body };
  const command = newCommand('edit_note', { id: note.id, ...payload }, note.revision);
  return {
    records: [{ ...note, payload, updatedAt: nowMs }],
    command: { ...command, over: bodyOf(note) },
  };
}
