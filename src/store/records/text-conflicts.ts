import { uuidV5 } from '#base/uuid.ts';
import type { Connection } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { textAtServer } from './command-ground.ts';
import { endCommand } from './command-meta.ts';
import { commitRecords } from './commit-records.ts';
import { newCommand, type RecordCommand } from './record-command.ts';
import { newRecordEntity, type RecordEntity } from './record-entity.ts';

/**
 * The account has other words in a note than were written here: these go on as a note of their own
 * beside it, so that both can be read everywhere. Gives the records that were made.
 */
export function keepOwnNote(
  connection: Connection,
  scope: string,
  command: RecordCommand,
  nowMs: number,
): RecordEntity[] {
  const { id: _, ...payload } = command.payload;
  const isKept = payload.body === '' || payload.body === textAtServer(connection, scope, command);
  if (isKept) return [];
  const noteId = uuidV5(`note:${command.operationId}`);
  const note = newRecordEntity({ id: noteId, kind: 'note', payload }, nowMs);
  const appending = newCommand('append_note', { id: noteId, ...payload });
  return commitRecords(connection, scope, { records: [note], command: appending }, nowMs);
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
    if (record && isNew) endCommand(connection, scope, String(operationId));
  }
}
