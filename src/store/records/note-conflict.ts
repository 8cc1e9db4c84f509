import { uuidV5 } from '#base/uuid.ts';
import type { Connection } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { commitRecords } from './commit-records.ts';
import { newCommand, type RecordCommand } from './record-command.ts';
import { newRecordEntity, type RecordEntity } from './record-entity.ts';

/**
 * Another device has changed the note as well: what was written here goes on as a note of its own
 * beside it, so that both can be read everywhere. Gives the records that were made.
 */
export function keepOwnNote(
  connection: Connection,
  scope: string,
  { operationId, payload: { id, ...payload } }: RecordCommand,
  theirs: readonly RecordEntity[],
  nowMs: number,
): RecordEntity[] {
  const other = theirs.find((record) => record.id === id);
  const isKept = payload.body === '' || payload.body === other?.payload.body;
  if (!other || isKept || isEditedAgain(connection, scope, id)) return [];
  const noteId = uuidV5(`note:${operationId}`);
  const note = newRecordEntity({ id: noteId, kind: 'note', payload }, nowMs);
  const command = newCommand('append_note', { id: noteId, ...payload });
  return commitRecords(connection, scope, { records: [note], command }, nowMs);
}

/** Then the last wording is the one to keep. */
function isEditedAgain(connection: Connection, scope: string, noteId: unknown): boolean {
  const sql = `SELECT 1 FROM records_v3_outbox
    WHERE scope=? AND ${recordIdOfCommand}=? AND state='queued' LIMIT 1`;
  return connection.query(sql, [scope, String(noteId)]).length > 0;
}

/** A note that was written anew holds what somebody made of both texts. */
export function endNoteConflicts(
  connection: Connection,
  scope: string,
  notes: readonly RecordEntity[],
): void {
  const ids = notes.filter(({ kind }) => kind === 'note').map(({ id }) => id);
  if (ids.length === 0) return;
  connection.run(
    `DELETE FROM records_v3_outbox WHERE scope=? AND state='conflict' AND command='edit_note'
      AND ${recordIdOfCommand} IN (SELECT value FROM json_each(?))`,
    [scope, JSON.stringify(ids)],
  );
}
