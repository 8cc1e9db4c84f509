import { uuidV5 } from '#base/uuid.ts';
import type { Connection } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { endConflict } from './command-meta.ts';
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

/**
 * Whether a note was written over this very wording. It may have reached the server so late that the
 * next one still named the revision before it.
 */
export function isWrittenOver(
  connection: Connection,
  scope: string,
  { command, payload }: RecordCommand,
  current: RecordEntity,
): boolean {
  if (command !== 'edit_note') return false;
  const [before] = connection.query(
    `SELECT body FROM records_v3_revisions WHERE scope=?1 AND note_id=?2 AND revision <
        (SELECT MAX(revision) FROM records_v3_revisions
          WHERE scope=?1 AND note_id=?2 AND body=?3)
      ORDER BY revision DESC LIMIT 1`,
    [scope, current.id, String(payload.body)],
  );
  return before !== undefined && before.body === current.payload.body;
}

/** Then the last wording is the one to keep. */
function isEditedAgain(connection: Connection, scope: string, noteId: unknown): boolean {
  const sql = `SELECT 1 FROM records_v3_outbox
    WHERE scope=? AND ${recordIdOfCommand}=? AND state='queued' LIMIT 1`;
  return connection.query(sql, [scope, String(noteId)]).length > 0;
}

/** Ends the conflicts about texts that were written anew: somebody has made something of both. */
export function endTextConflicts(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): void {
  if (records.length === 0) return;
  const written = new Map(records.map((record) => [record.id, record]));
  const conflicts = connection.query(
    `SELECT operation_id, command, ${recordIdOfCommand} AS id,
        CASE WHEN json_valid(payload) THEN payload ->> 'title' END AS title,
        (SELECT CASE WHEN json_valid(value) THEN value ->> '$.payload.title' END
          FROM records_v3_shadow AS shadow
          WHERE shadow.scope=outbox.scope AND shadow.id=${recordIdOfCommand}) AS known
      FROM records_v3_outbox AS outbox
      WHERE scope=? AND state='conflict' AND command IN ('edit_note', 'update_entry')`,
    [scope],
  );
  for (const { operation_id: operationId, command, id, title, known } of conflicts) {
    const record = written.get(String(id));
    const isNew =
      command === 'edit_note' || (title !== null && (record?.payload.title ?? null) !== known);
    if (record && isNew) endConflict(connection, scope, String(operationId));
  }
}
