import type { Connection } from '#platform/database.ts';
import { entryIdOfCommand, recordIdOfCommand } from '../database/schema.ts';
import { endCommand } from './command-meta.ts';
import { isPurged, type RecordEntity } from './record-entity.ts';
import { readAs } from './record-kinds.ts';
import { guestScope } from './user-scope.ts';

/** Notes that were deleted for good, with their cards or by themselves, or washed away with them. */
const endedNotes = `
  SELECT DISTINCT wording.scope, wording.note_id AS id
  FROM records_v3_revisions AS wording
    LEFT JOIN records_v3 AS note ON note.scope=wording.scope AND note.id=wording.note_id
    LEFT JOIN records_v3 AS card ON card.scope=note.scope
      AND card.id=iif(json_valid(note.payload), note.payload ->> 'entryId', NULL)
  WHERE note.id IS NULL OR note.lifecycle GLOB 'purg*' OR card.lifecycle GLOB 'purg*'
    OR (iif(json_valid(note.payload), note.payload ->> 'body', NULL)=''
      AND iif(json_valid(card.payload), card.payload ->> 'signShelfHidden', 0))`;

/** Leaves nothing of what such notes have ever said. */
function forgetEndedNotes(connection: Connection): void {
  const ended = connection.query(endedNotes).map(({ scope, id }) => [String(scope), String(id)]);
  connection.runEach('DELETE FROM records_v3_revisions WHERE scope=? AND note_id=?', ended);
  // What a guest has written waits for nobody, and would stand there for good.
  for (const [scope, id] of ended) if (scope === guestScope) endCommandsOn(connection, id!);
}

/** What came too late for a reading that another device had deleted, and was refused. */
const lateCommands = `
  WITH refused AS (SELECT scope, operation_id, ${recordIdOfCommand} AS own_id,
      ${entryIdOfCommand} AS entry_id
    FROM records_v3_outbox WHERE state='conflict')
  SELECT scope, operation_id FROM refused WHERE EXISTS (SELECT 1 FROM records_v3 AS record
    WHERE record.scope=refused.scope AND id IN (own_id, entry_id) AND lifecycle='purged')`;

const lateWritings = `
  DELETE FROM records_v3_meta AS meta WHERE key GLOB 'underway:*' AND EXISTS (
    SELECT 1 FROM records_v3 AS record
    WHERE record.scope=meta.scope AND lifecycle='purged'
      AND record.id=iif(json_valid(meta.value), meta.value ->> 'entryId', NULL))`;

/** Leaves nothing of what was deleted for good, nor of what came too late for it. */
export function forgetDeleted(connection: Connection): void {
  forgetEndedNotes(connection);
  for (const { scope, operation_id: id } of connection.query(lateCommands))
    endCommand(connection, String(scope), String(id));
  connection.run(lateWritings);
}

function endCommandsOn(connection: Connection, noteId: string): void {
  const commands = connection.query(
    `SELECT operation_id FROM records_v3_outbox
      WHERE scope=? AND ${recordIdOfCommand}=? AND state='queued'`,
    [guestScope, noteId],
  );
  for (const { operation_id } of commands) endCommand(connection, guestScope, String(operation_id));
}

/** The same, if one of these changes can have ended a note. */
export function forgetNotesEndedBy(connection: Connection, changed: readonly RecordEntity[]): void {
  const canEndNotes = (record: RecordEntity) =>
    isPurged(record) ||
    (record.kind === 'note' && readAs('note', record).body === '') ||
    (record.kind === 'entry' && readAs('entry', record).signShelfHidden);
  if (changed.some(canEndNotes)) forgetEndedNotes(connection);
}
